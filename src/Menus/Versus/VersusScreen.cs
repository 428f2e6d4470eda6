using System.Collections;
using System.Globalization;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Menus;

/// <summary>
/// Screen shown before and after a battle. Before a battle, it searches for an opponent and presents both players. After a battle, it shows
/// the result. Call <see cref="SetEntry"/> before opening the screen to choose what it does.
/// </summary>
public sealed partial class VersusScreen : UiScreen, IDebugLogger
{
    public const string PageName = "VersusScreen";

    internal const string SearchMusic = "WisplingsIncoming";

    /// <summary>
    /// How long to search for a friend before showing a hint about firewalls, in seconds. Until then, the friend may still be entering the
    /// code.
    /// </summary>
    private const float FirewallHintDelay = 30;

    private readonly MatchmakingManager matchmaking;
    private Parts parts;

    /// <summary>Whether the player started this search with the rematch button rather than on the arena screen.</summary>
    private bool isRematch;

    private VersusScreen(Parts parts, UIOnHardBack hardBack, MatchmakingManager matchmaking)
    {
        (this.parts, this.matchmaking) = (parts, matchmaking);
        ConnectButtons();
        hardBack.Clicked = OnHardBack;
        matchmaking.RoomConnected += OnRoomConnected;
        matchmaking.GameReady += OnGameReady;
        matchmaking.OpponentLeft += OnOpponentLeft;
        matchmaking.Disconnected += OnConnectionLost;
        matchmaking.FriendRoomFailed += OnFriendModeGameClosed;
    }

    /// <summary>Purposes for which the versus screen can open. The values match <see cref="VersusEntry"/>.</summary>
    public enum State
    {
        Searching = (int)VersusEntry.Searching,
        Entering = (int)VersusEntry.Entering,
        Win = (int)VersusEntry.Win,
        Lose = (int)VersusEntry.Lose,
        TechLose = (int)VersusEntry.TechLose,
        SearchingFriend = (int)VersusEntry.SearchingFriend,
    }

    /// <summary>
    /// Raised when an opponent has been found. The arguments are whether the opponent is a real player, and the bot's level (0 for a real
    /// player).
    /// </summary>
    public static event Action<bool, int>? OpponentFound;

    /// <summary>Purpose for which the versus screen opens next time.</summary>
    public static State EntryState { get => (State)BattleHandover.EntryState; set => BattleHandover.EntryState = (VersusEntry)value; }

    /// <summary>Arena number of the next or most recent battle, starting at 1. -1 is a battle with a friend, and -2 is training.</summary>
    public static int ArenaIndex { get => BattleHandover.ArenaIndex; set => BattleHandover.ArenaIndex = value; }

    /// <summary>Game mode of the next or most recent battle, or null if there hasn't been one.</summary>
    public static GameMode? PendingGameMode { get => BattleHandover.PendingGameMode; set => BattleHandover.PendingGameMode = value; }

    /// <summary>World of the most recent battle, or null if there hasn't been one.</summary>
    public static World? LastLevelWorld { get => BattleHandover.LastLevelWorld; set => BattleHandover.LastLevelWorld = value; }

    /// <summary>
    /// Nominal distance between the archers in the most recent battle, in world units. The actual distance varies slightly at random.
    /// </summary>
    public static int LastLevelDistance { get => BattleHandover.LastLevelDistance; set => BattleHandover.LastLevelDistance = value; }

    /// <summary>Room code of a duel with a friend. Display it with eight digits, including leading zeros.</summary>
    public static int FriendRoomCode { get; private set; }

    /// <summary>Number of coins received for watching an advert after the most recent battle.</summary>
    public static int ExtraRewardCoins { get; set; }

    public override string ScreenName => PageName;

    /// <summary>
    /// Visual theme of the current arena, in daylight (World) and in the arena's own lighting (Light). The later arenas are shown at dusk.
    /// </summary>
    private static (PaperWorld World, PaperWorld Light) ArenaWorld =>
        GamePictures.GetArenaLight(SettingsProvider.GetArenaRewardSettings(ArenaIndex).IconSprite);

    private static bool IsResult => EntryState is State.Win or State.Lose or State.TechLose;

    private static bool IsFriendSearch => EntryState == State.SearchingFriend;

    /// <summary>Sets the arena and what the screen does the next time it opens.</summary>
    public static void SetEntry(int arena, State state) => (ArenaIndex, EntryState) = (arena, state);

    /// <summary>Makes the screen search for a friend the next time it opens.</summary>
    /// <param name="code">The eight-digit code that both players have entered.</param>
    public static void SetFriendEntry(string code)
    {
        SetEntry(GlobalValues.FriendOfflineArenaId, State.SearchingFriend);
        FriendRoomCode = int.Parse(code, CultureInfo.InvariantCulture);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        UIBackground.I.SetBackground(BackgroundKind.Arena);
        ApplyArenaWorld();
        UIBackground.I.Object.SetActive(false);             // completely covered, and slow to draw
        ArcherMenuModel.I.SetVisible(false);
        HideAll();
        if (EntryState is State.Searching or State.SearchingFriend) StartSearch();
        else if (IsResult) StartRoutine(ShowResult());
    }

    public override void OnClose()
    {
        matchmaking.Terminate();
        UIBackground.I.Object.SetActive(true);
        base.OnClose();
    }

    protected override void OnEnabled() => ProfileManager.ResourcesOrLevelsChanged += RefreshRematch;

    protected override void OnDisabled() => ProfileManager.ResourcesOrLevelsChanged -= RefreshRematch;

    /// <summary>Rebuilds the screen if it was built for a different world than the current arena's.</summary>
    private void ApplyArenaWorld()
    {
        var world = ArenaWorld.World;
        UIBackground.I.SetArenaWorld(world);
        if (parts.World == world) return;

        parts.Page.Object.DestroyNow();
        parts = Templates.Build(() => CreateParts(Object.Rect, world));
        ConnectButtons();
    }

    private void ConnectButtons()
    {
        parts.Cancel.Clicked += Back;
        parts.Next.Clicked += Back;
        parts.Rematch.Clicked += StartRematch;
        parts.Skip.Clicked += SkipResult;
        parts.Next.IgnoresStrayClicks = parts.Rematch.IgnoresStrayClicks = true; // appear when a click skips the animation
    }

    /// <summary>Hides everything that is only shown during a search or with a result, and applies the arena's lighting.</summary>
    private void HideAll()
    {
        parts.Background.World = ArenaWorld.Light;
        parts.RightPlatform.SetActive(!IsResult);
        SceneObject[] hidden =
        [
            parts.Reel.Object,
            parts.VsBadge.Object,
            parts.Prize.Object,
            parts.Code.Object,
            parts.Cancel.Object,
            parts.Hint.Object,
            parts.ExtraReward.Object,
            parts.Result.Object,
            parts.Quests.Object,
            parts.Confetti.Object,
            parts.Gifts.Object,
            parts.WonGift.Object,
            parts.Next.Object,
            parts.Rematch.Object,
            parts.Skip.Object,
        ];
        foreach (var part in hidden) part.SetActive(false);

        parts.Left.Hide();
        parts.Right.Hide();
        parts.Roulette.Stop();
    }

    private void StartSearch()
    {
        SoundManager.StopMusic(EnvironmentManager.MenuTheme);
        SoundManager.PlayMusic(SearchMusic, loop: false, keepOnStop: true);
        // A friend can take minutes to arrive, which is longer than the search music.
        if (IsFriendSearch) SoundManager.PlayMusicAfter(SearchMusic, EnvironmentManager.MenuTheme);

        parts.VsBadge.Object.SetActive(true);
        parts.VsOpponentRing.Object.SetActive(false);
        parts.Prize.Object.SetActive(!IsFriendSearch);
        parts.Code.Object.SetActive(IsFriendSearch);
        parts.CodeText.Text = FriendRoomCode.ToString("0000 0000", CultureInfo.InvariantCulture);
        parts.Cancel.Object.SetActive(true);
        parts.Hint.Object.SetActive(true);
        parts.HintText.Text = LoadingHintPicker.NextHint();
        parts.PrizeAmount.Text = NumberFormatHelper.Format(SettingsProvider.GetArenaRewardSettings(ArenaIndex).CoinsReward);

        var player = OwnStartData.BuildPlayerData(default);
        parts.Left.Setup(player);
        parts.Left.ShowName(true);
        parts.Left.ShowArrows(true);
        parts.Models.SetPlayerCustomization(player.Customization);
        parts.Models.ShowOnlyPlayer();
        parts.Reel.Begin();

        if (IsFriendSearch && ClientSettings.Current.Online == "") StartRoutine(ShowFirewallHint());
        AnalyticsAggregator.LogOpponentSearch(ArenaIndex);
        if (SettingsProvider.GetArenaRewardSettings(ArenaIndex).World is { } world) LevelController.PrepareMusic(world);
        if (ProfileManager.Profile.VersusScreenExtraRewardsProfile.IsInterstitialAvailable())
            MobileAdsManager.Instance.InterstitialUnit.RequestLoad();
        Search();
    }

    /// <summary>
    /// Starts matchmaking. Called again if the opponent or the connection is lost before the opponent's data has arrived.
    /// </summary>
    private void Search()
    {
        PaperMotion.Fade(parts.Cancel.Object, show: true);
        if (IsFriendSearch) matchmaking.StartFriendSearch(FriendRoomCode);
        else matchmaking.StartSearch();
    }

    /// <summary>
    /// Shows a hint about firewalls if the friend hasn't been found after a while. On a local network, a firewall can block the connection
    /// without an error, and both players would wait forever.
    /// </summary>
    private IEnumerator ShowFirewallHint()
    {
        yield return Wait.Seconds(FirewallHintDelay);
        bool isStillSearching = parts.Cancel.Object.IsActive;
        if (isStillSearching) parts.HintText.Text = Localization.Get("lbl_searching_firewall");
    }

    /// <summary>Called when an opponent has connected. From then on, the player can't cancel the search.</summary>
    private void OnRoomConnected() => PaperMotion.Fade(parts.Cancel.Object, show: false);

    private void OnGameReady() => StartRoutine(MeetOpponent());

    /// <summary>
    /// Called when the opponent has left. Cancels a duel with a friend. Otherwise, searches for a new opponent, unless the old one's data
    /// has already arrived. In that case, a bot takes the opponent's place in the battle.
    /// </summary>
    private void OnOpponentLeft()
    {
        if (IsFriendSearch) OnFriendModeGameClosed();
        else if (MatchmakingManager.IsOpponentMissing) Search();
    }

    private void OnConnectionLost()
    {
        this.LogDebug("VersusScreen:: OnConnectionLost");
        if (MatchmakingManager.IsOpponentMissing) Search();
    }

    private void OnFriendModeGameClosed()
    {
        if (!IsRunning || SceneLoader.CurrentScene != SceneId.Start) return; // the battle handles this itself
        UIHardBackManager.I.IsBlocked = false;
        Back();
        GameClosedPopup.ShowSoon();
    }

    /// <summary>Sets the game mode of the next battle and raises <see cref="OpponentFound"/>.</summary>
    private static void SetBattleMode()
    {
        if (MultiplayerStuff.I.IsBot) BotMatch.SetMode();
        else PendingBattleMode.Set(IsFriendSearch ? GameMode.WithFriendOnline : GameMode.MultiPlayer);
        OpponentFound.Raise(!MultiplayerStuff.I.IsBot, PendingBattleMode.Argument as int? ?? 0);
    }

    /// <summary>Presents the opponent and reveals the random arrows, then loads the battle.</summary>
    private IEnumerator MeetOpponent()
    {
        UIHardBackManager.I.IsBlocked = true;
        PaperMotion.Fade(parts.Cancel.Object, show: false);
        PaperMotion.Fade(parts.Hint.Object, show: false);
        SetBattleMode();

        BpProgressVersusScreen.Snapshot.CreateSnapshot();
        BattleLedger.Begin();
        var session = MultiplayerStuff.I;
        var player = session.GetPlayerData(MatchmakingManager.PlayerSide);
        var opponent = session.GetOpponentData();
        AnalyticsAggregator.LogOpponentFound(opponent.PlayerID, opponent.PointsELO, opponent.PlayerSTR, session.IsBot);
        MatchMakingSettings.LogDebugData(session.GetPlayerData(0), session.GetPlayerData(1), firstWon: true, ArenaIndex);

        yield return parts.Reel.StopAt(opponent.Customization.ToOutfit());

        parts.Left.Setup(Equip(player));
        parts.Right.Setup(Equip(opponent));
        parts.Models.SetOpponentCustomization(opponent.Customization);
        parts.Reel.Empty();
        parts.Models.ShowOpponent();
        SoundManager.PlaySound("ScreenDividing");
        parts.Right.ShowName(true);
        yield return Wait.Seconds(FlagTime);

        parts.Reel.Object.SetActive(false);
        PaperMotion.Fade(parts.VsOpponentRing.Object, show: true);
        parts.Right.ShowArrows(true);
        yield return Wait.Seconds(LookTime);
        yield return parts.Roulette.Run(parts.Left.RandomSlots, parts.Right.RandomSlots);
        yield return Wait.Seconds(LookTime);

        foreach (var side in new[] { parts.Left, parts.Right })
        {
            side.ShowName(false);
            side.ShowArrows(false);
        }
        PaperMotion.Fade(parts.Prize.Object, show: false);
        PaperMotion.Fade(parts.Code.Object, show: false);
        yield return Wait.Seconds(FlagTime);

        parts.Models.FreezeArchers();
        yield return UITransitionEffect.I.CaptureScreen();
        LoadingHintPicker.RepeatHint();                     // the search may have been too short to read it
        SceneLoader.LoadSceneWithMapText(SceneId.Round);
    }

    private void OnHardBack()
    {
        if (!IsResult && !parts.Cancel.Object.IsActive) return;
        ClickSound.Play();
        if (IsResult && !parts.Next.Object.IsActive) SkipResult();
        else Back();
    }

    private void Back()
    {
        bool isSearching = parts.Cancel.Object.IsActive;
        if (isSearching) AnalyticsAggregator.LogCancelSearch(ArenaIndex);
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        StopAllRoutines();
        matchmaking.Terminate();
        PlayMenuMusic();
        UiController.SetInteractable(PageName, false);
        EventSystem.Current.Select(null);                   // the confirm key must not press the button again

        string nextPage = IsResult ? BottomMainUI.PageName : TournamentScreenUI.PageName;
        if (IsResult) BottomMainUI.PendingBattleResult = EntryState == State.Win ? 1 : 2;
        if (!IsResult && !isRematch) TournamentScreenUI.SetSkipRefresh();
        isRematch = false;
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(nextPage));
    }

    /// <summary>
    /// Returns a player's data for the battle. In a duel with a friend, both players get the stronger player's equipment.
    /// </summary>
    private static PlayerStartSyncData Equip(PlayerStartSyncData player) => IsFriendSearch ? FriendGear.Equalize(player) : player;

    private static void PlayMenuMusic()
    {
        SoundManager.StopMusic(SearchMusic);
        SoundManager.PlayMusic(EnvironmentManager.MenuTheme, loop: true);
    }
}
