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
/// Somebody goes through all pages and plays a duel, some rounds of it: what the frames of each part cost, and how many processors were busy. The first round meets all
/// for the first time; from the second on no frame may be felt.
/// </summary>
internal sealed class Tour : LiveGame
{
    private const double Goal = 50, Slow = 33;

    private static readonly Vector2 hand = new(960, 560), pull = new(-300, -110), card = new(1360, 800), sheath = new(450, 580);

    public static void Run(int rounds)
    {
        using var tour = new Tour();
        for (int round = 1; round <= rounds; round++)
        {
            tour.Forget();
            tour.GoRound(isWon: round % 2 == 0);
            tour.Print(round);
        }
        foreach (string fault in tour.Faults) Console.WriteLine(fault);
    }

    private void GoRound(bool isWon)
    {
        For("first page", 2);
        For("first page, at rest", 3);
        UiController.Open(SettingsPopup.PageName);
        For("settings", 1.5);
        UiController.Close(SettingsPopup.PageName);
        For("settings close", 0.7);
        UiController.Close(BottomMainUI.PageName);
        UiController.Open(CustomizeScreen.PageName);
        For("wardrobe", 1.5);
        foreach (var kind in new[] { CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Bow, CustomizeItemType.Hat })
        {
            Stage.FindAll<Button>().First(button => button.Object.Name == $"{kind}").Click();
            For($"wardrobe, {kind}", 1);
        }
        For("wardrobe, at rest", 3);
        ChangePage("quiver", QuiverScreen.PageName);
        FillQuiver();
        For("quiver, at rest", 3);
        ChangePage("market", ShopScreen.PageName);
        ShopScreen.FocusSection(PriceCurrency.Gems);
        For("market, gliding", 1);
        For("market, at rest", 3);
        ChangePage("arenas", TournamentScreenUI.PageName);
        foreach (int place in new[] { 4, 7, 2 })
        {
            Stage.Find<UIRoulette>()!.ScrollToElement(place);
            For("arenas, turning", 1);
        }
        For("arenas, at rest", 3);
        Fight(isWon);
        Until("result, its cover", static () => UiController.IsPageShown(VersusScreen.PageName) && !UITransitionEffect.I.IsShown);
        For("result", 5);
        ChangePage("first page again", BottomMainUI.PageName);
    }

    private void ChangePage(string name, string page)
    {
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(page));
        For(name, 2);
    }

    /// <summary>Carries the first arrow over the quiver, puts it in, and takes it out again.</summary>
    private void FillQuiver()
    {
        Advance("quiver, carrying", new InputEvent.MouseButton(0, true, card));
        for (int i = 1; i <= 60; i++) Advance("quiver, carrying", new InputEvent.PointerMoved(Vector2.Lerp(card, sheath, i / 60f)));
        Advance("quiver, put in", new InputEvent.MouseButton(0, false, sheath));
        For("quiver, put in", 1);
        Advance("quiver, taken out", new InputEvent.MouseButton(0, true, sheath), new InputEvent.MouseButton(0, false, sheath));
        For("quiver, taken out", 1);
    }

    /// <summary>One shot of the player decides it.</summary>
    private void Fight(bool isWon)
    {
        ((Button)Stage.FindAll<UIArenaInfoPanel>().First(static panel => panel.Arena == 1).Entrance).Click();
        Until("search", static () => MultiplayerStuff.Exists);
        Until("opponent found", static () => UITransitionEffect.I.IsShown);
        Until("cover of the battle", static () => RoundController.Exists && !UITransitionEffect.I.IsShown);
        Until("to the first turn", static () => TurnController.I.TurnCount > 0);
        Until("turns", static () => RoundController.I.GetCurrentArcher().IsPlayer && RoundUI.I.CurrentArcher is { } archer && RoundUI.I.GetPlayerPanel(archer).AreArrowsShown);
        For("before the shot", 1);
        int side = RoundController.I.GetCurrentArcher().Side == Side.Left ? 1 : -1;
        Advance("aim", new InputEvent.MouseButton(0, true, hand));
        for (int i = 1; i <= 60; i++) Advance("aim", new InputEvent.PointerMoved(hand + pull * new Vector2(side, 1) * MathF.Min(1, i / 30f)));
        Advance("flight", new InputEvent.MouseButton(0, false, hand + pull * new Vector2(side, 1)));
        For("flight", 0.5);
        var beaten = isWon ? RoundController.I.GetOpponentArcher() : RoundController.I.GetPlayerArcher();
        beaten.DealDamage(1e6f, new(beaten.Body.Position, new Vector2(side, 0), 1, DamageKind.ArrowRegular), BodyPart.Spine3, 0);
        Until("end of the battle", static () => !RoundController.Exists);
    }

    private void Print(int round)
    {
        Console.WriteLine();
        Console.WriteLine($"{$"round {round}",-24}{"seconds",9}{"processors",12}{"median",9}{"worst",8}{"hidden",9}");
        foreach (var part in Parts)
        {
            var own = Frames.Where(frame => frame.Part == part).ToList();
            var seen = own.Where(static frame => !frame.IsHidden).Select(static frame => frame.Whole).Order().ToList();
            double hidden = own.Where(static frame => frame.IsHidden).Select(static frame => frame.Whole).DefaultIfEmpty().Max();
            Console.WriteLine($"{part.Name,-24}{part.Seconds,9:F1}{part.Processors,12:F2}{seen.ElementAtOrDefault(seen.Count / 2),9:F1}{seen.LastOrDefault(),8:F0}{hidden,9:F0}");
        }
        foreach (var frame in Frames.Where(static frame => frame.Whole > Slow))
            Console.WriteLine($"  {frame.Part.Name} after {frame.Start - frame.Part.Start:F2} s: steps {frame.Steps:F0}, drawing {frame.Drawing:F0}, compiling {frame.Compiling:F0}{(frame.IsHidden ? ", hidden" : "")}");
        int felt = Frames.Count(static frame => frame.Whole > Goal);
        Console.WriteLine($"Frames above {Goal} ms: {felt}, {(felt == 0 ? "reached" : "MISSED")}");
    }
}
