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
/// Runs one battle, from the moment its scene has loaded until the game returns to the menus. Provides the archers and the state of the
/// round.
/// </summary>
public sealed class RoundController : SingleBehaviour<RoundController>, IRoundController, IMatchmakingLogger
{
    private const string OpeningTheme = "GameSceneThemeStart", Theme = "GameSceneTheme";

    /// <summary>Fade-out speed of the battle music, in volume per second. Full volume is 1.</summary>
    private const float MusicFadeSpeed = 2;

    /// <summary>Fade-out speed of the wind sound, in volume per second. Full volume is 1.</summary>
    private const float WindFadeSpeed = 0.5f;

    /// <summary>Value of <see cref="BattleHandover.ArenaIndex"/> in a training battle.</summary>
    private const int TrainingArenaIndex = -2;

    /// <summary>Whether <see cref="SetWinner"/> has been called. After that, an archer's death no longer changes the winner.</summary>
    private bool hasWinner;

    /// <summary>
    /// Whether this is the tutorial battle: the player has never won, and has reached the tutorial step that opens the first battle.
    /// </summary>
    private bool isFirstBattle;

    public static event Action? RoundStarted;

    /// <summary>Raised when a round begins against an online opponent, or against a bot standing in for one.</summary>
    public static event Action? MultiplayerRoundStarted;

    public static event Action? RoundFinished;

    /// <summary>Raised when the round has been decided. Passes the winner.</summary>
    public static event Action<Archer>? WinnerDeclared;

    /// <summary>Factory for the object that implements the given game mode.</summary>
    public Func<GameMode, IRoundController, FightBeh> CreateMode { get; init; } = null!;

    /// <summary>
    /// Attaches a controller to an archer: local input, a bot or the opponent's client. The last argument holds the settings for that kind
    /// of controller, such as a <see cref="BotSetup"/>.
    /// </summary>
    public Func<Archer, ArcherControllerKind, object, ArcherController> AttachController { get; init; } = null!;

    public GameMode GameMode { get; private set; }

    /// <summary>
    /// The object that implements the current game mode. It is replaced during the round if a bot takes over from the opponent.
    /// </summary>
    public FightBeh FightBeh { get; set; } = null!;

    /// <summary>ID of the battle in analytics events. In an online battle, both clients use the same ID.</summary>
    public string BattleId { get; private set; } = "";

    public bool IsStarted { get; private set; }

    /// <summary>
    /// Whether this is the authoritative client, which decides hits, damage and everything else in the current turn. In an online battle,
    /// the opponent's client then only shows what happens.
    /// </summary>
    public bool IsMaster { get; private set; }

    /// <summary>
    /// Whether this client may currently deal damage, launch birds and so on. False just before a turn starts, and while the opponent's
    /// client is authoritative.
    /// </summary>
    public bool AllowsGameEvents => IsMaster && !TurnController.I.IsAboutToStart;

    /// <summary>Whether a popup covers the battle. This also stops game time, except in a duel against an online opponent.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>Whether the result of the round has been decided.</summary>
    public bool IsEnded { get; private set; }

    /// <summary>Whether the battle is over and the game is returning to the menus.</summary>
    public bool IsFinished { get; private set; }

    /// <summary>Whether the player has given up this battle.</summary>
    public bool HasLeft { get; private set; }

    public Side WinnerSide { get; private set; }

    /// <summary>Random number generator for everything that must be identical on both clients.</summary>
    public Random Random => FightBeh.Random;

    /// <summary>Seed of <see cref="Random"/>, which is the same on both clients.</summary>
    public int RandomSeed => FightBeh.RandomSeed;

    public bool UsesTurnTimer => FightBeh.UsesTurnTimer;

    /// <summary>Whether the player's coins and rating are at stake.</summary>
    public bool IsVersusBattle => FightBeh.IsVersusBattle;

    public new bool IsRunning => IsStarted && !IsEnded;

    /// <summary>Whether the opponent is the training dummy.</summary>
    public bool IsDummyBattle => GameMode is GameMode.Doll or GameMode.Training;

    /// <summary>Whether the battle is training or a duel with a friend. Such battles don't count towards quests.</summary>
    public bool IsPracticeMode => GameMode is GameMode.Training or GameMode.WithFriendOffline or GameMode.WithFriendOnline;

    /// <summary>Whether game time is stopped because a popup covers the battle.</summary>
    private bool IsTimeStopped => IsPaused && !MultiplayerStuff.HasRemoteOpponent;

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

    /// <summary>Creates a random number generator for the object with the given ID. It produces the same numbers on both clients.</summary>
    public Random CreateRandom(uint id) => FightBeh.CreateRandom(id);

    /// <summary>Sets the random seed of the round. Ignored unless it comes from the client of the player on the left side.</summary>
    public void SetRandomSeed(Side side, int seed) => FightBeh.SetRandomSeed(side, seed);

    public void SetPaused(bool paused)
    {
        this.LogMatchmaking("Pause Round");
        IsPaused = paused;
        SoundManager.PauseSounds(IsTimeStopped);
        ResumeTime();
    }

    /// <summary>Restores the normal time scale, unless the battle is paused.</summary>
    public void ResumeTime() => Time.Scale = IsTimeStopped ? 0 : 1;

    /// <summary>Marks the round as decided and closes any popup that covers the battle.</summary>
    public void MarkEnded()
    {
        IsEnded = true;
        // The player may have been about to leave, but now there is a result to see.
        if (IsPaused) OverlayPopupController.I.HideCurrentPopup();
    }

    public void SetWinner(Side side)
    {
        WinnerSide = side;
        hasWinner = true;
        MarkEnded();
        var winner = GetArcher(side, 0);
        winner.RaiseWon();
        WinnerDeclared.Raise(winner);
    }

    public void OnArcherDied(Archer archer)
    {
        EndWithLoser(archer);
        TurnController.I.OnArcherDied();
    }

    /// <summary>Called when an archer has lost by skipping too many turns in a row.</summary>
    public void EndOnSkippedTurns(Archer archer) => EndWithLoser(archer);

    /// <summary>
    /// Ends the battle and moves on to the next scene. Does nothing if the round isn't decided yet. Only the first call has an effect.
    /// </summary>
    /// <param name="winner">The winner, or null if the round ended without one.</param>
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

    /// <summary>
    /// Forfeits the battle, so the opponent wins. Does nothing if the round is already decided, or if nothing is at stake and there is no
    /// online opponent.
    /// </summary>
    public void LeaveBattle()
    {
        if ((!IsVersusBattle && !MultiplayerStuff.HasRemoteOpponent) || IsEnded) return;
        HasLeft = true;
        Surrender();
        DecideNow(MultiplayerStuff.I.OwnLocation.Side.Opposite(), "lbl_game_youLeft");
    }

    /// <summary>Called when the opponent has left the battle. The player wins.</summary>
    public void OnParticipantLeft() => OnSessionLost(ConnectionState.OpponentLeft, MultiplayerStuff.I.OwnLocation.Side, "game_oppoleft");

    /// <summary>Called when this client has permanently lost its connection. The opponent wins.</summary>
    public void OnDisconnect() => OnSessionLost(ConnectionState.Disconnected, MultiplayerStuff.I.OwnLocation.Side.Opposite(), "game_disconect");

    /// <summary>
    /// Ends a battle in which nothing is at stake, because the player is leaving. The left side formally wins, but no result is shown.
    /// </summary>
    public void EndRoundLeftWins() => TurnControllerSlave.I.OnFinal(Side.Left, "", showText: false);

    /// <summary>Reports to analytics that the player is giving up. The caller must also end the round.</summary>
    public void Concede()
    {
        if (BattleHandover.ArenaIndex != TrainingArenaIndex) LogBattleEvent(AnalyticsEventType.ConcedeBattle);
    }

    public void LogBattleEvent(AnalyticsEventType kind) => BattleAnalytics.Send(this, kind);

    /// <summary>Fades out the music and the sound of the wind.</summary>
    public void StopBattleMusic()
    {
        SoundManager.FadeOutMusic(OpeningTheme, MusicFadeSpeed);
        SoundManager.FadeOutMusic(Theme, MusicFadeSpeed);
        PlayTerms.I.FadeOutWindSound(WindFadeSpeed);
    }

    public IReadOnlyList<Archer> GetArchers(Side side) => FightBeh.Archers[(int)side];

    public int GetArcherCount(Side side) => GetArchers(side).Count;

    public Archer GetArcher(Side side, int index) => GetArchers(side)[index];

    public Archer GetArcherByLocation(Location location) => GetArcher(location.Side, location.Num);

    public ArcherController GetArcherController(Side side, int index) => FightBeh.Controllers[(int)side][index];

    public ArcherController GetArcherController(Location location) => GetArcherController(location.Side, location.Num);

    /// <summary>Returns the archer whose turn it is.</summary>
    public Archer GetCurrentArcher() => GetArcherByLocation(TurnController.I.CurrentLocation);

    public ArcherController GetCurrentArcherController() => GetArcherController(TurnController.I.CurrentLocation);

    /// <summary>Returns the opponent of the archer whose turn it is.</summary>
    public Archer GetCurrentTargetArcher()
    {
        var shooter = TurnController.I.CurrentLocation;
        return GetArcher(shooter.Side.Opposite(), shooter.Num);
    }

    /// <summary>Returns the local player's archer. If two players share this computer, returns the archer whose turn it is.</summary>
    public Archer GetPlayerArcher() => GetPlayerArcher(GetCurrentArcher(), GetCurrentTargetArcher());

    /// <summary>Returns whichever of the two archers belongs to the local player, or the first one if both do.</summary>
    public static Archer GetPlayerArcher(Archer a, Archer b) => a.IsPlayer ? a : b;

    /// <summary>Returns the opponent of the archer returned by <see cref="GetPlayerArcher()"/>.</summary>
    public Archer GetOpponentArcher() => GetCurrentArcher().IsPlayer ? GetCurrentTargetArcher() : GetCurrentArcher();

    public string GetWinnerName() => GetArchers(WinnerSide) is [var winner, ..] ? winner.PlayerName : "";

    protected override void Construct() { }

    protected override void OnStarted()
    {
        GameMode = PendingBattleMode.Mode;
        FightBeh = CreateMode(GameMode, this);
        Listen(() => SoundManager.MusicEnabled += PlayTheme, () => SoundManager.MusicEnabled -= PlayTheme);
        Listen(() => SceneLoader.SceneLeft += OnSceneLeft, () => SceneLoader.SceneLeft -= OnSceneLeft);
        FightBeh.Run();
    }

    protected override void CleanUp()
    {
        this.LogMatchmaking("ROUNDCONTROLLER:: CleanUp");
        if (IsRunning) Surrender();                         // the game was closed during the round
        GameInputManager.SetEnabled(false);
    }

    /// <summary>Tells the opponent's client that this player has given up, and leaves the multiplayer room.</summary>
    private static void Surrender()
    {
        if (!MultiplayerStuff.HasRemoteOpponent) return;
        MsgRouter.Send(MsgCodeName.Surrender);
        NetworkFacade.SignOut();                            // also prevents the game from rejoining the room after a lost connection
        MsgRouter.DisposeRoom();
    }

    /// <summary>
    /// Ends the pause when the battle scene is left, because the transition doesn't run while game time is stopped. This can happen through
    /// a developer console command.
    /// </summary>
    private void OnSceneLeft()
    {
        if (IsPaused) SetPaused(false);
    }

    private void EndWithLoser(Archer loser)
    {
        MarkEnded();
        if (!hasWinner) WinnerSide = loser.Side.Opposite();
    }

    private static void PlayTheme() => SoundManager.PlayMusic(Theme, loop: true);

    /// <summary>
    /// Ends the battle because a player has left or lost the connection. If the round hasn't started yet, nobody wins. If it has already
    /// been decided, the result stays the same.
    /// </summary>
    /// <param name="state">Connection state that explains why the battle ends.</param>
    /// <param name="winner">The side that wins if the round has started.</param>
    /// <param name="textKey">Localisation key of the message that explains the result.</param>
    private void OnSessionLost(ConnectionState state, Side winner, string textKey)
    {
        if (IsFinished || (IsEnded && IsMaster)) return;
        this.LogMatchmaking($"RoundController -- {state} MyLoc: {MultiplayerStuff.I.OwnLocation.Side}");
        MultiplayerStuff.I.State = state;

        if (IsEnded)
        {
            // The opponent's client can no longer report the result.
            TurnControllerSlave.I.OnFinal(WinnerSide, "", showText: true);
            return;
        }

        if (IsStarted)
        {
            DecideNow(winner, textKey);
            return;
        }

        MarkEnded();
        FinishRound(null);
    }

    /// <summary>Ends the round immediately and shows the result.</summary>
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
