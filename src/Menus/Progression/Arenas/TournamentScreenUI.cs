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
/// The arena page: a row of cards for training, the two-player mode and the arenas. The page takes on the colours of the centred card.
/// After a battle, it opens at that battle's card. If the player comes back from another page, such as the quiver, or cancels a search, the
/// same card as before is centred. Otherwise, the page opens at the best arena that the player can enter.
/// </summary>
public sealed class TournamentScreenUI : UiScreen
{
    public const string PageName = "TournamentScreen";

    private const float Step = 446, ScrollTime = 0.5f, RowShift = 16;

    private readonly Parts parts;
    private readonly Dictionary<PaperWorld, RectTransform> frames = [];
    private readonly ButtonLock buttonLock = new();

    /// <summary>Whether to keep the current card centred the next time the page opens.</summary>
    private bool skipsRefresh;

    private TournamentScreenUI(Parts parts)
    {
        this.parts = parts;
        parts.Row.SnapStarted += ShowCard;
        parts.Row.SnapEnded += slot => parts.Panels[slot].PrepareSplash();
        parts.Road.ArenaClicked += arena => parts.Row.ScrollToElement(ArenaNumbers.ToSlot(arena));
    }

    public override string ScreenName => PageName;

    /// <summary>The first empty quiver slot, or the first slot if none is empty. The tutorial points to it.</summary>
    public RectTransform? QuiverButton
    {
        get
        {
            var world = parts.Panels[parts.Row.CurrentIndex].World;
            return frames.GetValueOrDefault(world)?.Object.GetInChildren<ArenaQuiverPanel>()?.FreeSlot;
        }
    }

    /// <summary>
    /// The battle button of the centred arena, or of the first arena if the player can't fight in the centred one. The tutorial points to
    /// it.
    /// </summary>
    public RectTransform BattleButton
    {
        get
        {
            var panel = parts.Panels[parts.Row.CurrentIndex];
            var shown = panel.Arena > 0 && panel.IsOpen ? panel : parts.Panels[ArenaNumbers.ToSlot(1)];
            return shown.FocusTarget.Object.Rect;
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
        road.Object.Rect.Anchor(0, 0).AnchoredPosition = new(Style.SideMargin, 40);
        page.Object.Add(new TournamentScreenUI(new(row, panels, road)));
    }

    /// <summary>Keeps the current card centred the next time the page opens.</summary>
    public static void SetSkipRefresh() => UiController.GetPanel<TournamentScreenUI>(PageName)!.skipsRefresh = true;

    public override void OnOpen()
    {
        if (!TopMainUI.Exists || !TopMainUI.I.IsRunning) UiController.ActivatePage(TopMainUI.PageName);
        UIBackground.I.SetBackground(BackgroundKind.Arena);
        base.OnOpen();

        SettingsProvider.PrepareBattle();
        SoundManager.PrepareMusic(VersusScreen.SearchMusic);
        LevelUnlocks.GrantUnlocks();

        foreach (var panel in parts.Panels) panel.Refresh();
        if (skipsRefresh || UiController.IsGoingBack)
        {
            parts.Row.Settle();                             // the row may have been moving when the page closed
            ShowCard(parts.Row.CurrentIndex);
        }
        else parts.Row.ScrollToElement(FindStartCard(), ScrollTime);
        skipsRefresh = false;

        NetworkFacade.AnnouncePresence();
    }

    /// <summary>Locks the cards and the progress bar during the tutorial. The player can then only open the quiver or go back.</summary>
    public void DisableInteraction()
    {
        parts.Row.Settle();
        parts.Row.Enabled = false;
        buttonLock.Lock(parts.Row.Object);
        buttonLock.Lock(parts.Road.Object);
    }

    public void EnableInteraction()
    {
        parts.Row.Enabled = true;
        buttonLock.Unlock();
    }

    /// <summary>
    /// Returns the index of the card to centre when the page opens. The first time after a battle, this is that battle's card. Otherwise,
    /// it is the card of the best arena for the player.
    /// </summary>
    private static int FindStartCard()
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

    /// <summary>Returns the highest unlocked arena that the player can afford and is strong enough for, or null if there is none.</summary>
    private static int? FindBestArena()
    {
        var profile = ProfileManager.Profile;
        for (int arena = GlobalValues.ArenaCount; arena > 0; arena--)
        {
            var settings = SettingsProvider.GetArenaRewardSettings(arena);
            if (!profile.OpenedArenas.Contains(arena) || profile.PlayerStrength < settings.RecommendedStrength)
                continue;
            if (ProfileManager.GetResource(ResourceType.Coins) >= settings.CoinsEntry) return arena;
        }
        return null;
    }

    private static void GoBack() => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(BottomMainUI.PageName));

    /// <summary>Applies the colours of the card that is moving to the centre, and updates the progress bar and the focus.</summary>
    private void ShowCard(int slot)
    {
        var panel = parts.Panels[slot];
        panel.MarkSeen();
        UIBackground.I.SetArenaWorld(panel.World);
        parts.Road.Show(panel.World, panel.Arena);

        if (!frames.ContainsKey(panel.World)) frames[panel.World] = BuildFrame(panel.World);
        foreach (var (world, frame) in frames) frame.Object.SetActive(world == panel.World);
        MoveSelectionTo(panel);
    }

    /// <summary>Moves the keyboard and gamepad focus to the centred card, for example after the mouse has scrolled the row.</summary>
    private void MoveSelectionTo(UIArenaInfoPanel panel)
    {
        var events = EventSystem.Current;
        events.FirstSelected = panel.FocusTarget.Object;
        bool isOnOtherCard = events.Selected?.Transform is { } selected && selected.IsWithin(parts.Row.Content) && !selected.IsWithin(panel.Transform);
        if (isOnOtherCard) panel.FocusTarget.Select();
    }

    /// <summary>Creates the title bar and the quiver panel in the given world's colours.</summary>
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
