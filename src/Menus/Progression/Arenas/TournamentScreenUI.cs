using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>
/// The arenas as a row of cards, with training and the battle of two players before them. The page takes the colours of the one in the middle, and opens at the best
/// one that the player can enter, or where he has played last.
/// </summary>
public sealed class TournamentScreenUI : UiScreen
{
    public const string PageName = "TournamentScreen";

    private const float Step = 446, ScrollTime = 0.5f, RowShift = 16;

    private static bool skipsRefresh;

    private readonly Parts parts;
    private readonly Dictionary<PaperWorld, RectTransform> frames = [];
    private readonly ButtonLock buttons = new();

    private TournamentScreenUI(Parts parts)
    {
        this.parts = parts;
        parts.Row.SnapStarted += ShowPlace;
        parts.Row.SnapEnded += slot => parts.Panels[slot].PrepareCover();
        parts.Road.Chosen += arena => parts.Row.ScrollToElement(ArenaNumbers.ToSlot(arena));
    }

    public override string ScreenName => PageName;

    /// <summary>For the tutorial: where an arrow is missing in the quiver, or else the quiver.</summary>
    public RectTransform? QuiverButton => frames.GetValueOrDefault(parts.Panels[parts.Row.CurrentIndex].World)?.Object.GetInChildren<ArenaQuiverPanel>()?.FreePlace;

    /// <summary>For the tutorial: the way into a duel, in the middle of the page if there is one.</summary>
    public RectTransform BattleButton
    {
        get
        {
            var panel = parts.Panels[parts.Row.CurrentIndex];
            return (panel.Arena > 0 && panel.IsOpen ? panel : parts.Panels[ArenaNumbers.ToSlot(1)]).Entrance.Object.Rect;
        }
    }

    public static void Build(UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        var row = UIRoulette.Build(page, Step);
        row.Object.Rect.Stretch(bottom: -RowShift, top: RowShift);
        int[] arenas = [GlobalValues.TrainingArenaId, GlobalValues.FriendOfflineArenaId, .. Enumerable.Range(1, GlobalValues.ArenaCount)];
        UIArenaInfoPanel[] panels = [.. arenas.Select(arena => UIArenaInfoPanel.Build(row.Content, arena))];
        row.RebuildElements();
        var road = ArenaRoad.Build(page);
        road.Object.Rect.Pivot = default;
        road.Object.Rect.Anchor(0, 0).AnchoredPosition = new(Style.Side, 40);
        page.Object.Add(new TournamentScreenUI(new(row, panels, road)));
    }

    /// <summary>The next time it opens just as it was left.</summary>
    public static void SetSkipRefresh() => skipsRefresh = true;

    public override void OnOpen()
    {
        if (!TopMainUI.Exists || !TopMainUI.I.IsRunning) UiController.ActivatePage(TopMainUI.PageName);
        UIBackground.I.SetBackground(BackgroundKind.Arena);
        base.OnOpen();
        SettingsProvider.PrepareBattle();
        SoundManager.PrepareMusic(VersusScreen.SearchMusic);
        LevelUnlocks.Refresh();
        foreach (var panel in parts.Panels) panel.Refresh();
        if (skipsRefresh) ShowPlace(parts.Row.CurrentIndex);
        else parts.Row.ScrollToElement(FindPlace(), ScrollTime);
        skipsRefresh = false;
        NetworkFacade.AnnouncePresence();
    }

    /// <summary>For the tutorial: nothing can be done here but to go to the quiver, or back.</summary>
    public void DisableInteraction()
    {
        parts.Row.Settle();
        parts.Row.Enabled = false;
        buttons.Close(parts.Row.Object);
        buttons.Close(parts.Road.Object);
    }

    public void EnableInteraction()
    {
        parts.Row.Enabled = true;
        buttons.Open();
    }

    /// <summary>Where the player has fought last, once; otherwise the highest arena that lets him in and isn't too strong for him.</summary>
    private static int FindPlace()
    {
        var last = VersusScreen.PendingGameMode;
        if (last is null or GameMode.Doll) return FindBestArena() is { } best ? ArenaNumbers.ToSlot(best) : 0;
        VersusScreen.PendingGameMode = null;
        return last switch
        {
            GameMode.WithFriendOffline or GameMode.WithFriendOnline => ArenaNumbers.ToSlot(GlobalValues.FriendOfflineArenaId),
            GameMode.Training => 0,
            _ => ArenaNumbers.ToSlot(VersusScreen.ArenaIndex),
        };
    }

    private static int? FindBestArena()
    {
        var profile = ProfileManager.Profile;
        for (int arena = GlobalValues.ArenaCount; arena > 0; arena--)
        {
            var settings = SettingsProvider.GetArenaRewardSettings(arena);
            if (profile.OpenedArenas.Contains(arena) && profile.PlayerStrength >= settings.RecommendedStrength && ProfileManager.GetResource(ResourceType.Coins) >= settings.CoinsEntry)
                return arena;
        }
        return null;
    }

    private static void GoBack() => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(BottomMainUI.PageName));

    private void ShowPlace(int slot)
    {
        var panel = parts.Panels[slot];
        panel.NoteSeen();
        UIBackground.I.SetArenaWorld(panel.World);
        parts.Road.Show(panel.World, panel.Arena);
        if (!frames.ContainsKey(panel.World)) frames[panel.World] = BuildFrame(panel.World);
        foreach (var (world, frame) in frames) frame.Object.SetActive(world == panel.World);
        SelectOn(panel);
    }

    /// <summary>Keys go on from the card in the middle, also when the mouse has turned the row.</summary>
    private void SelectOn(UIArenaInfoPanel panel)
    {
        var events = EventSystem.Current;
        events.FirstSelected = panel.Entrance.Object;
        if (events.Selected?.Transform is { } selected && selected.IsBelow(parts.Row.Content) && !selected.IsBelow(panel.Transform)) panel.Entrance.Select();
    }

    /// <summary>What lies round the cards, made of the paper of one world.</summary>
    private RectTransform BuildFrame(PaperWorld world)
    {
        var make = new PageMaker(world);
        var frame = new SceneObject("Frame", Object.Rect).Rect.Stretch();
        make.TopBar(frame, "lbl_arenas", GoBack);
        ArenaQuiverPanel.Build(make, frame);
        return frame;
    }

    private sealed record Parts(UIRoulette Row, IReadOnlyList<UIArenaInfoPanel> Panels, ArenaRoad Road);
}
