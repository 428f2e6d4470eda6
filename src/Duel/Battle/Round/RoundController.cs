using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Services;
using Kelthorn.Texts;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Runs one battle, from the moment its scene is there until the game goes back to the menus, and is where the battle learns who stands where, whose turn it
/// is and whether the round is running, decided or over.
/// </summary>
public sealed class RoundController : SingleBehaviour<RoundController>, IRoundController, IMatchmakingLogger
{
    private const string OpeningTheme = "GameSceneThemeStart", Theme = "GameSceneTheme";
    private const float MusicFade = 2, WindFade = 0.5f;         // volume lost in a second

    /// <summary>What the versus page calls training.</summary>
    private const int TrainingEntry = -2;

    /// <summary>Nothing that happens later makes somebody else the winner.</summary>
    private bool hasWinner;

    /// <summary>The player has never won and is at the step of the tutorial that wants him to.</summary>
    private bool isFirstBattle;

    public static event Action? RoundStarted;

    /// <summary>A battle has begun for which an opponent was sought, perhaps against a bot.</summary>
    public static event Action? MultiplayerRoundStarted;

    public static event Action? RoundFinished;

    /// <summary>With the winner.</summary>
    public static event Action<Archer>? WinnerDeclared;

    /// <summary>See <see cref="IsPaused"/>.</summary>
    public event Action<bool>? PauseChanged;

    /// <summary>Makes the battle's mode.</summary>
    public Func<GameMode, IRoundController, FightBeh> Modes { get; init; } = null!;

    /// <summary>From now on a player, a bot or another game moves the archer; with what that one has to know.</summary>
    public Func<Archer, ArcherControllerKind, object, ArcherController> AttachController { get; init; } = null!;

    public GameMode GameMode { get; private set; }

    public FightBeh FightBeh { get; set; } = null!;

    public string BattleId { get; private set; } = "";

    public bool IsStarted { get; private set; }

    /// <summary>This game decides what happens in this turn; in an online battle the other one only shows it.</summary>
    public bool IsMaster { get; private set; }

    /// <summary>What comes and goes by itself may do so at this moment.</summary>
    public bool LetsThingsHappen => IsMaster && !TurnController.I.IsAboutToStart;

    /// <summary>A menu lies over the battle. Where nobody else waits, time stands still meanwhile.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>The result is certain.</summary>
    public bool IsEnded { get; private set; }

    /// <summary>The player is on his way to the menus.</summary>
    public bool IsFinished { get; private set; }

    /// <summary>The player has given up this battle.</summary>
    public bool HasLeft { get; private set; }

    public Side WinnerSide { get; private set; }

    /// <inheritdoc cref="FightBeh.Random"/>
    public Random Random => FightBeh.Random;

    /// <inheritdoc cref="FightBeh.RandomSeed"/>
    public int RandomSeed => FightBeh.RandomSeed;

    public bool UsesTurnTimer => FightBeh.UsesTurnTimer;

    /// <inheritdoc cref="FightBeh.IsVersusBattle"/>
    public bool IsVersusBattle => FightBeh.IsVersusBattle;

    public new bool IsRunning => IsStarted && !IsEnded;

    public bool IsDummyBattle => GameMode is GameMode.Doll or GameMode.Training;

    /// <summary>Quests don't count it.</summary>
    public bool IsPracticeMode => GameMode is GameMode.Training or GameMode.WithFriendOffline or GameMode.WithFriendOnline;

    private bool StandsStill => IsPaused && !MultiplayerStuff.HasRemoteOpponent;

    void IRoundController.Begin(bool isMaster) => StartRound(isMaster);

    public void StartRound(bool isMaster)
    {
        IsStarted = true;
        PlayMusic();
        SwitchMasterRole(isMaster);
        GameInputManager.SetEnabled(true);
        RoundStarted.Raise();
        BattleId = Guid.NewGuid().ToString();
        if (MultiplayerStuff.Exists)
        {
            BattleId = MultiplayerStuff.I.GetPlayerData((byte)Side.Left).BattleId;
            MultiplayerRoundStarted.Raise();
        }
        LogBattleEvent(AnalyticsEventType.CoreBattleStart);
        isFirstBattle = ProfileManager.Profile is { NumOfWonBattle: 0, CurrentTutorStep: >= (int)TutorialStepId.step_5_display_tooltip_on_battle_btn };
        if (isFirstBattle) AnalyticsAggregator.LogTutorialBattleStart();
        QuestManager.StartCheckQuestProgress(GetPlayerArcher().Body, GetOpponentArcher().Body);
    }

    public void SwitchMasterRole(bool isMaster)
    {
        this.LogMatchmaking($"SwitchMasterRole {isMaster}");
        IsMaster = isMaster;
    }

    /// <inheritdoc cref="FightBeh.CreateRandom"/>
    public Random CreateRandom(uint id) => FightBeh.CreateRandom(id);

    /// <inheritdoc cref="FightBeh.SetRandomSeed"/>
    public void SetRandomSeed(Side side, int seed) => FightBeh.SetRandomSeed(side, seed);

    public void SetPaused(bool paused)
    {
        this.LogMatchmaking("Pause Round");
        IsPaused = paused;
        PauseChanged.Raise(paused);
        SoundManager.HoldSounds(StandsStill);
        ResumeTime();
    }

    /// <summary>Lets time run as usual, unless the player has stopped it.</summary>
    public void ResumeTime() => Time.Scale = StandsStill ? 0 : 1;

    public void MarkEnded()
    {
        IsEnded = true;
        // The player was about to leave; now there is a result to see.
        if (IsPaused) OverlayPopupController.I.HideCurrentPopup();
    }

    public void SetWinner(Side side)
    {
        (WinnerSide, hasWinner) = (side, true);
        MarkEnded();
        var winner = GetArcher(side, 0);
        winner.RaiseWon();
        WinnerDeclared.Raise(winner);
    }

    public void OnArcherDied(Archer archer)
    {
        EndAgainst(archer);
        TurnController.I.OnArcherDied();
    }

    /// <summary>An archer has let too many turns pass.</summary>
    public void EndOnSkippedTurns(Archer archer) => EndAgainst(archer);

    public void FinishRound(Archer? winner)
    {
        if (IsFinished || !IsEnded) return;
        if (isFirstBattle && winner is { IsPlayer: true }) AnalyticsAggregator.LogTutorialBattleFinish();
        IsFinished = true;
        FightBeh.Finish(winner);
        RoundFinished.Raise();
        if (IsStarted) LogBattleEvent(AnalyticsEventType.CoreBattleFinish);
        if (IsVersusBattle) LogBattleEvent(AnalyticsEventType.WinScreen);
    }

    public void FinishRoundForStoredWinner() => FinishRound(GetArcher(WinnerSide, 0));

    /// <summary>The player gives up a battle in which something is at stake, or somebody waits. Nobody can lose any more what he has won.</summary>
    public void LeaveBattle()
    {
        if ((!IsVersusBattle && !MultiplayerStuff.HasRemoteOpponent) || IsEnded) return;
        HasLeft = true;
        Surrender();
        DecideNow(MultiplayerStuff.I.OwnLocation.Side.Opposite(), "lbl_game_youLeft");
    }

    /// <summary>The opponent has gone.</summary>
    public void OnParticipantLeft() => OnSessionLost(ConnectionState.OpponentLeft, MultiplayerStuff.I.OwnLocation.Side, "game_oppoleft");

    /// <summary>This game has lost its connection for good.</summary>
    public void OnDisconnect() => OnSessionLost(ConnectionState.Disconnected, MultiplayerStuff.I.OwnLocation.Side.Opposite(), "game_disconect");

    /// <summary>Ends a round that nobody counts.</summary>
    public void EndRoundLeftWins() => TurnControllerSlave.I.OnFinal(Side.Left, "", showText: false);

    /// <summary>Notes that the player gives up, in whatever battle; whoever calls this also ends the round.</summary>
    public void Concede()
    {
        if (BattleHandover.ArenaIndex != TrainingEntry) LogBattleEvent(AnalyticsEventType.ConcedeBattle);
    }

    public void LogBattleEvent(AnalyticsEventType kind) => BattleAnalytics.Send(this, kind);

    public void StopBattleMusic()
    {
        SoundManager.FadeOutMusic(OpeningTheme, MusicFade);
        SoundManager.FadeOutMusic(Theme, MusicFade);
        PlayTerms.I.FadeOutWindSound(WindFade);
    }

    public IReadOnlyList<Archer> GetArchers(Side side) => FightBeh.Archers[(int)side];

    public int GetArcherCount(Side side) => GetArchers(side).Count;

    public Archer GetArcher(Side side, int index) => GetArchers(side)[index];

    public Archer GetArcherByLocation(Location location) => GetArcher(location.Side, location.Num);

    public ArcherController GetArcherController(Side side, int index) => FightBeh.Controllers[(int)side][index];

    public ArcherController GetArcherController(Location location) => GetArcherController(location.Side, location.Num);

    /// <summary>Whose turn it is.</summary>
    public Archer GetCurrentArcher() => GetArcherByLocation(TurnController.I.CurrentLocation);

    public ArcherController GetCurrentArcherController() => GetArcherController(TurnController.I.CurrentLocation);

    public Archer GetCurrentTargetArcher()
    {
        var shooter = TurnController.I.CurrentLocation;
        return GetArcher(shooter.Side.Opposite(), shooter.Num);
    }

    /// <summary>The one that is played at this machine; with two players here, the one whose turn it is.</summary>
    public Archer GetPlayerArcher() => GetPlayerArcher(GetCurrentArcher(), GetCurrentTargetArcher());

    public static Archer GetPlayerArcher(Archer a, Archer b) => a.IsPlayer ? a : b;

    public Archer GetOpponentArcher() => GetCurrentTargetArcher().IsPlayer ? GetCurrentArcher() : GetCurrentTargetArcher();

    public string GetWinnerName() => GetArchers(WinnerSide) is [var winner, ..] ? winner.PlayerName : "";

    protected override void Construct() { }

    protected override void OnStarted()
    {
        GameMode = PendingBattleMode.Mode;
        FightBeh = Modes(GameMode, this);
        Listen(() => SoundManager.MusicEnabled += PlayTheme, () => SoundManager.MusicEnabled -= PlayTheme);
        Listen(() => SceneLoader.SceneLeft += OnLeft, () => SceneLoader.SceneLeft -= OnLeft);
        FightBeh.Run();
    }

    protected override void CleanUp()
    {
        this.LogMatchmaking("ROUNDCONTROLLER:: CleanUp");
        if (IsRunning) Surrender();                                 // the window was closed
        GameInputManager.SetEnabled(false);
    }

    /// <summary>Whoever waits in another game has won.</summary>
    private static void Surrender()
    {
        if (!MultiplayerStuff.HasRemoteOpponent) return;
        MsgRouter.Send(MsgCodeName.Surrender);
        NetworkFacade.SignOut();                                    // also if it is on its way back into the room
        MsgRouter.DisposeRoom();
    }

    /// <summary>Somebody types his way out of a paused battle: the way needs time.</summary>
    private void OnLeft()
    {
        if (IsPaused) SetPaused(false);
    }

    private void EndAgainst(Archer loser)
    {
        MarkEnded();
        if (!hasWinner) WinnerSide = loser.Side.Opposite();
    }

    private static void PlayTheme() => SoundManager.PlayMusic(Theme, loop: true);

    private void OnSessionLost(ConnectionState state, Side winner, string textKey)
    {
        if (IsEnded) return;
        this.LogMatchmaking($"RoundController -- {state} MyLoc: {MultiplayerStuff.I.OwnLocation.Side}");
        MultiplayerStuff.I.State = state;
        if (IsStarted)
        {
            DecideNow(winner, textKey);
            return;
        }
        MarkEnded();
        FinishRound(null);
    }

    private void DecideNow(Side winner, string textKey)
    {
        WinnerSide = winner;
        MarkEnded();
        ResumeTime();
        TurnControllerSlave.I.OnFinal(winner, Localization.Get(textKey), showText: true);
    }

    private static void PlayMusic()
    {
        SoundManager.StopMusic("WisplingsIncoming");
        SoundManager.PlayMusic(OpeningTheme, loop: false);
        SoundManager.PlayMusicAfter(OpeningTheme, Theme);
    }
}
