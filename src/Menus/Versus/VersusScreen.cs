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
/// Before a battle it finds the player an opponent and shows both; after it, what it has brought. Who opens the page says before what it is to do:
/// <see cref="SetEntry"/>.
/// </summary>
public sealed partial class VersusScreen : UiScreen, IDebugLogger
{
    public const string PageName = "VersusScreen";

    internal const string SearchMusic = "WisplingsIncoming";

    /// <summary>As long as it takes to tell a friend the code, and him to type it.</summary>
    private const float SilenceTime = 30;

    private readonly MatchmakingManager matchmaking;
    private Parts parts;

    /// <summary>The player hasn't come by way of the arenas.</summary>
    private bool isAgain;

    private VersusScreen(Parts parts, UIOnHardBack hardBack, MatchmakingManager matchmaking)
    {
        (this.parts, this.matchmaking) = (parts, matchmaking);
        Connect();
        hardBack.Clicked = OnHardBack;
        matchmaking.RoomConnected += OnRoomConnected;
        matchmaking.GameReady += OnGameReady;
        matchmaking.OpponentLeft += OnOpponentLeft;
        matchmaking.Disconnected += OnConnectionLost;
        matchmaking.FriendRoomFailed += OnFriendModeGameClosed;
    }

    /// <inheritdoc cref="VersusEntry"/>
    public enum State
    {
        Searching = (int)VersusEntry.Searching,
        Entering = (int)VersusEntry.Entering,
        Win = (int)VersusEntry.Win,
        Lose = (int)VersusEntry.Lose,
        TechLose = (int)VersusEntry.TechLose,
        SearchingFriend = (int)VersusEntry.SearchingFriend,
    }

    /// <summary>Whether the opponent is a player, and if not, which level the bot has.</summary>
    public static event Action<bool, int>? OpponentFound;

    public static State EntryState { get => (State)BattleHandover.EntryState; set => BattleHandover.EntryState = (VersusEntry)value; }

    /// <inheritdoc cref="BattleHandover.ArenaIndex"/>
    public static int ArenaIndex { get => BattleHandover.ArenaIndex; set => BattleHandover.ArenaIndex = value; }

    /// <inheritdoc cref="BattleHandover.PendingGameMode"/>
    public static GameMode? PendingGameMode { get => BattleHandover.PendingGameMode; set => BattleHandover.PendingGameMode = value; }

    public static World? LastLevelWorld { get => BattleHandover.LastLevelWorld; set => BattleHandover.LastLevelWorld = value; }

    /// <inheritdoc cref="BattleHandover.LastLevelDistance"/>
    public static int LastLevelDistance { get => BattleHandover.LastLevelDistance; set => BattleHandover.LastLevelDistance = value; }

    /// <summary>The eight digits that both friends have typed, as a number.</summary>
    public static int FriendRoomCode { get; private set; }

    /// <summary>What an advert has brought since the last battle.</summary>
    public static int ExtraRewardCoins { get; set; }

    public override string ScreenName => PageName;

    /// <summary>Where the player fights, and the light there: in the last arenas it is late.</summary>
    private static (PaperWorld World, PaperWorld Light) ArenaWorld => GamePictures.LightOf(SettingsProvider.GetArenaRewardSettings(ArenaIndex).IconSprite);

    private static bool IsResult => EntryState is State.Win or State.Lose or State.TechLose;

    private static bool IsFriendSearch => EntryState == State.SearchingFriend;

    public static void SetEntry(int arena, State state) => (ArenaIndex, EntryState) = (arena, state);

    /// <param name="code">Eight digits.</param>
    public static void SetFriendEntry(string code)
    {
        SetEntry(GlobalValues.FriendOfflineArenaId, State.SearchingFriend);
        FriendRoomCode = int.Parse(code, CultureInfo.InvariantCulture);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        UIBackground.I.SetBackground(BackgroundKind.Arena);
        TakeWorld();
        UIBackground.I.Object.SetActive(false);             // nothing of it can be seen, and it takes long to paint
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

    private void TakeWorld()
    {
        var world = ArenaWorld.World;
        UIBackground.I.SetArenaWorld(world);
        if (parts.World == world) return;
        parts.Page.Object.DestroyNow();
        parts = Templates.Build(() => Lay(Object.Rect, world));
        Connect();
    }

    private void Connect()
    {
        parts.Cancel.Clicked += Back;
        parts.Next.Clicked += Back;
        parts.Again.Clicked += PlayAgain;
        parts.Skip.Clicked += SkipResult;
    }

    /// <summary>A bare stage with the player's flag.</summary>
    private void HideAll()
    {
        parts.Ground.World = ArenaWorld.Light;
        parts.RightStand.SetActive(!IsResult);
        SceneObject[] hidden =
        [
            parts.Reel.Object, parts.Versus.Object, parts.Prize.Object, parts.Code.Object, parts.Cancel.Object, parts.Hint.Object, parts.Extra.Object, parts.Result.Object, parts.Quests.Object, parts.Confetti.Object,
            parts.Gifts.Object, parts.WonGift.Object, parts.Next.Object, parts.Again.Object, parts.Skip.Object,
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
        if (IsFriendSearch) SoundManager.PlayMusicAfter(SearchMusic, EnvironmentManager.MenuTheme);     // a friend may take minutes
        parts.Versus.Object.SetActive(true);
        parts.Prize.Object.SetActive(!IsFriendSearch);
        parts.Code.Object.SetActive(IsFriendSearch);
        parts.CodeText.Text = FriendRoomCode.ToString("0000 0000", CultureInfo.InvariantCulture);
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
        if (ProfileManager.Profile.VersusScreenExtraRewardsProfile.IsInterstitialAvailable()) MobileAdsManager.Instance.InterstitialUnit.RequestLoad();
        Search();
    }

    private void Search()
    {
        parts.Cancel.Object.SetActive(true);
        if (IsFriendSearch) matchmaking.StartFriendSearch(FriendRoomCode);
        else matchmaking.StartSearch();
    }

    /// <summary>At home a firewall keeps friends apart without a word, and both would wait for ever.</summary>
    private IEnumerator ShowFirewallHint()
    {
        yield return Wait.Seconds(SilenceTime);
        if (parts.Cancel.Object.IsActive) parts.HintText.Text = Localization.Get("lbl_searching_firewall");      // else the friend is there
    }

    /// <summary>Somebody is there: nobody lets him down any more.</summary>
    private void OnRoomConnected() => parts.Cancel.Object.SetActive(false);

    private void OnGameReady() => StartRoutine(MeetOpponent());

    /// <summary>Nobody takes a friend's place. Whoever else was known by then is replaced when the battle begins.</summary>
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
        if (!IsRunning || SceneLoader.CurrentScene != SceneId.Start) return;    // the battle has it from here
        UIHardBackManager.I.IsBlocked = false;
        Back();
        GameClosedPopup.ShowSoon();
    }

    /// <summary>Which battle comes.</summary>
    private static void SetMode()
    {
        if (MultiplayerStuff.I.IsBot) BotMatch.SetMode();
        else PendingBattleMode.Set(IsFriendSearch ? GameMode.WithFriendOnline : GameMode.MultiPlayer);
        OpponentFound.Raise(!MultiplayerStuff.I.IsBot, PendingBattleMode.Argument as int? ?? 0);
    }

    private IEnumerator MeetOpponent()
    {
        UIHardBackManager.I.IsBlocked = true;
        parts.Cancel.Object.SetActive(false);
        parts.Hint.Object.SetActive(false);
        SetMode();
        BpProgressVersusScreen.Snapshot.CreateSnapshot();
        BattleLedger.Open();
        var session = MultiplayerStuff.I;
        var (player, opponent) = (session.GetPlayerData(MatchmakingManager.PlayerSide), session.GetOpponentData());
        AnalyticsAggregator.LogOpponentFound(opponent.PlayerID, opponent.PointsELO, opponent.PlayerSTR, session.IsBot);
        MatchMakingSettings.LogDebugData(session.GetPlayerData(0), session.GetPlayerData(1), firstWon: true, ArenaIndex);
        yield return parts.Reel.StopAt(opponent.Customization.ToOutfit());

        parts.Left.Setup(Equip(player));
        parts.Right.Setup(Equip(opponent));
        parts.Models.SetOpponentCustomization(opponent.Customization);
        parts.Reel.Empty();
        parts.Models.SetVisible(true);
        SoundManager.PlaySound("ScreenDividing");
        parts.Right.ShowName(true);
        yield return Wait.Seconds(FlagTime);
        parts.Reel.Object.SetActive(false);
        parts.Right.ShowArrows(true);
        yield return Wait.Seconds(LookTime);
        yield return parts.Roulette.Run(parts.Left.RandomSlots, parts.Right.RandomSlots);
        yield return Wait.Seconds(LookTime);

        foreach (var side in new[] { parts.Left, parts.Right })
        {
            side.ShowName(false);
            side.ShowArrows(false);
        }
        parts.Prize.Object.SetActive(false);
        parts.Code.Object.SetActive(false);
        yield return Wait.Seconds(FlagTime);
        parts.Models.FreezeArchers();
        yield return UITransitionEffect.I.CaptureScreen();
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
        if (EntryState == State.Searching) AnalyticsAggregator.LogCancelSearch(ArenaIndex);
        MenuUIController.EntryMode = MenuEntryMode.Menu;
        StopAllRoutines();
        matchmaking.Terminate();
        PlayMenuMusic();
        UiController.SetInteractable(PageName, false);
        string to = IsResult ? BottomMainUI.PageName : TournamentScreenUI.PageName;
        if (!IsResult && !isAgain) TournamentScreenUI.SetSkipRefresh();
        isAgain = false;
        UITransitionEffect.I.PlayTransition(() => UiController.ChangeScreen(to));
    }

    private static PlayerStartSyncData Equip(PlayerStartSyncData player) => IsFriendSearch ? FriendGear.Equalize(player) : player;

    private static void PlayMenuMusic()
    {
        SoundManager.StopMusic(SearchMusic);
        SoundManager.PlayMusic(EnvironmentManager.MenuTheme, loop: true);
    }
}
