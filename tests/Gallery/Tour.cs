using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Progression;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Gallery;

/// <summary>
/// Simulates a player who visits the main pages and plays a duel, in several rounds. Prints the frame times and the CPU usage of each
/// phase. The first round runs with cold caches. From the second round on, there should be no noticeable stutter.
/// </summary>
internal sealed class Tour : LiveGame
{
    /// <summary>Maximum acceptable frame time, in milliseconds.</summary>
    private const double MaxFrameTime = 50;

    /// <summary>Frame time above which a frame is printed individually, in milliseconds.</summary>
    private const double PrintThreshold = 33;

    /// <summary>Pointer position where the player starts dragging to draw the bow, in pixels from the bottom left corner.</summary>
    private static readonly Vector2 pressPosition = new(960, 560);

    /// <summary>How far the player drags the pointer to draw the bow, in pixels. Mirrored for an archer on the right.</summary>
    private static readonly Vector2 dragOffset = new(-300, -110);

    /// <summary>Positions of the first arrow card and of the quiver on the quiver page, in pixels from the bottom left corner.</summary>
    private static readonly Vector2 cardPosition = new(1360, 800), quiverPosition = new(450, 580);

    /// <summary>Plays several rounds and prints the measurements of each.</summary>
    /// <param name="rounds">Number of rounds. The player loses the duel in odd rounds and wins it in even ones.</param>
    public static void Run(int rounds)
    {
        using var tour = new Tour();
        for (int round = 1; round <= rounds; round++)
        {
            tour.ClearMeasurements();
            tour.PlayRound(isWon: round % 2 == 0);
            tour.Print(round);
        }

        foreach (string error in tour.Errors) Console.WriteLine(error);
    }

    /// <summary>Visits the pages and plays one duel.</summary>
    /// <param name="isWon">Whether the player wins the duel.</param>
    private void PlayRound(bool isWon)
    {
        RunFor("home page", 2);
        RunFor("home page, idle", 3);
        UiController.Open(SettingsPopup.PageName);
        RunFor("settings", 1.5);
        UiController.Close(SettingsPopup.PageName);
        RunFor("settings close", 0.7);

        UiController.Close(BottomMainUI.PageName);
        UiController.Open(CustomizeScreen.PageName);
        RunFor("wardrobe", 1.5);
        foreach (var kind in new[] { CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Bow, CustomizeItemType.Hat })
        {
            Stage.FindAll<Button>().First(button => button.Object.Name == $"{kind}").Click();
            RunFor($"wardrobe, {kind}", 1);
        }
        RunFor("wardrobe, idle", 3);

        ChangePage("quiver", QuiverScreen.PageName);
        FillQuiver();
        RunFor("quiver, idle", 3);

        ChangePage("shop", ShopScreen.PageName);
        ShopScreen.FocusSection(PriceCurrency.Gems);
        RunFor("shop, scrolling", 1);
        RunFor("shop, idle", 3);

        ChangePage("arenas", TournamentScreenUI.PageName);
        foreach (int index in new[] { 4, 7, 2 })
        {
            Stage.Find<UIRoulette>()!.ScrollToElement(index);
            RunFor("arenas, scrolling", 1);
        }
        RunFor("arenas, idle", 3);

        PlayDuel(isWon);
        RunUntil("result, covered", static () => UiController.IsPageShown(VersusScreen.PageName) && !UITransitionEffect.I.IsShown);
        RunFor("result", 5);
        ChangePage("home page again", BottomMainUI.PageName);
    }

    /// <summary>Switches to another page with a transition and records the following two seconds.</summary>
    /// <param name="name">Name of the phase under which the frames are recorded.</param>
    /// <param name="page">Name of the page to open.</param>
    private void ChangePage(string name, string page)
    {
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(page));
        RunFor(name, 2);
    }

    /// <summary>Drags an arrow into the quiver and removes it again with a click.</summary>
    private void FillQuiver()
    {
        RunFrame("quiver, dragging", new InputEvent.MouseButton(0, true, cardPosition));
        for (int i = 1; i <= 60; i++) RunFrame("quiver, dragging", new InputEvent.PointerMoved(Vector2.Lerp(cardPosition, quiverPosition, i / 60f)));
        RunFrame("quiver, arrow added", new InputEvent.MouseButton(0, false, quiverPosition));
        RunFor("quiver, arrow added", 1);
        RunFrame("quiver, arrow removed", new InputEvent.MouseButton(0, true, quiverPosition), new InputEvent.MouseButton(0, false, quiverPosition));
        RunFor("quiver, arrow removed", 1);
    }

    /// <summary>Plays a duel up to the player's first shot, and then ends it by killing one of the archers.</summary>
    /// <param name="isWon">Whether to kill the opponent rather than the player's archer.</param>
    private void PlayDuel(bool isWon)
    {
        ((Button)Stage.FindAll<UIArenaInfoPanel>().First(static panel => panel.Arena == 1).FocusTarget).Click();
        RunUntil("search", static () => MultiplayerStuff.Exists);
        RunUntil("opponent found", static () => UITransitionEffect.I.IsShown);
        RunUntil("battle, covered", static () => RoundController.Exists && !UITransitionEffect.I.IsShown);
        RunUntil("before the first turn", static () => TurnController.I.TurnCount > 0);
        RunUntil("turns", static () => RoundController.I.GetCurrentArcher().IsPlayer
            && RoundUI.I.CurrentArcher is { } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown);
        RunFor("before the shot", 1);

        int side = RoundController.I.GetCurrentArcher().Side == Side.Left ? 1 : -1;
        RunFrame("aim", new InputEvent.MouseButton(0, true, pressPosition));
        // The player draws the bow for half a second and then holds it for another half second.
        for (int i = 1; i <= 60; i++) RunFrame("aim", new InputEvent.PointerMoved(pressPosition + dragOffset * new Vector2(side, 1) * MathF.Min(1, i / 30f)));
        RunFrame("flight", new InputEvent.MouseButton(0, false, pressPosition + dragOffset * new Vector2(side, 1)));
        RunFor("flight", 0.5);

        var loser = isWon ? RoundController.I.GetOpponentArcher() : RoundController.I.GetPlayerArcher();
        loser.DealDamage(1e6f, new(loser.Body.Position, new Vector2(side, 0), 1, DamageKind.ArrowRegular), BodyPart.Spine3, 0);
        RunUntil("end of the battle", static () => !RoundController.Exists);
    }

    /// <summary>Prints the measurements of a round: each phase, each slow frame, and whether all frames were fast enough.</summary>
    /// <param name="round">Index of the round, starting at 1.</param>
    private void Print(int round)
    {
        Console.WriteLine();
        Console.WriteLine($"{$"round {round}",-24}{"seconds",9}{"CPU cores",12}{"median",9}{"worst",8}{"hidden",9}");
        foreach (var phase in Phases)
        {
            var frames = Frames.Where(frame => frame.Phase == phase).ToList();
            var visible = frames.Where(static frame => !frame.IsHidden).Select(static frame => frame.Total).Order().ToList();
            double worstHidden = frames.Where(static frame => frame.IsHidden).Select(static frame => frame.Total).DefaultIfEmpty().Max();
            Console.WriteLine(
                $"{phase.Name,-24}{phase.Duration,9:F1}{phase.BusyCores,12:F2}"
                + $"{visible.ElementAtOrDefault(visible.Count / 2),9:F1}{visible.LastOrDefault(),8:F0}{worstHidden,9:F0}");
        }

        foreach (var frame in Frames.Where(static frame => frame.Total > PrintThreshold))
        {
            Console.WriteLine(
                $"  {frame.Phase.Name} after {frame.Start - frame.Phase.Start:F2} s: "
                + $"update {frame.Update:F0}, drawing {frame.Drawing:F0}, compilation {frame.Compilation:F0}{(frame.IsHidden ? ", hidden" : "")}");
        }

        int tooSlow = Frames.Count(static frame => frame.Total > MaxFrameTime);
        Console.WriteLine($"Frames above {MaxFrameTime} ms: {tooSlow}, {(tooSlow == 0 ? "reached" : "MISSED")}");
    }
}
