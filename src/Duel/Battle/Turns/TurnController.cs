using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Reports whose turn it is and which stage the turn has reached. Each turn raises these events in order: <see cref="ArcherSwitched"/>,
/// <see cref="ArcherShown"/>, <see cref="CamFinishedMoving"/>, <see cref="CameraSettled"/>, <see cref="TurnStarted"/>, and then
/// <see cref="ShotDone"/> or <see cref="TurnTimedOut"/>.
/// </summary>
public sealed class TurnController : MonoSingleton<TurnController>, ITurnController, IDebugLogger
{
    private TurnStrategy? strategy;

    /// <summary>Raised when the turn strategy changes during a round. Passes the new input mode.</summary>
    public event Action<InputModeType>? ModeChanged;

    /// <summary>
    /// Raised when the camera has come to rest on the shooter, just before <see cref="CamFinishedMoving"/>. Unlike that event, it is also
    /// raised by <see cref="FreeShootingStrategy"/>.
    /// </summary>
    public event Action<Archer>? ShooterFramed;

    /// <summary>
    /// Raised when the camera has reached the shooter. In an online battle, the shooter's client then becomes authoritative.
    /// </summary>
    public event Action<Location>? CamFinishedMoving;

    public event Action<Location>? ArcherShown;

    public event Action<Location>? TurnStarted;

    public event Action<Location>? ArcherSwitched;

    /// <summary>Raised after <see cref="CamFinishedMoving"/>, when the shooter's client has become authoritative.</summary>
    public event Action<Location>? CameraSettled;

    /// <summary>
    /// Raised when an archer's status effects, such as fire or poison, have acted for this turn. Also raised if there are none.
    /// </summary>
    public event Action<Location>? PostEffectEnded;

    public event Action? ShotDone;

    public event Action<Location>? TurnTimedOut;

    /// <summary>
    /// Raised when the result of the round is known. Passes the winner's side and an explanation of the result, which can be empty.
    /// </summary>
    public event Action<Side, string>? ResultKnown;

    /// <summary>Number of turns started in this round, including the current one.</summary>
    public int TurnCount { get; private set; }

    /// <summary>
    /// Whether the camera has reached the shooter, but the turn hasn't started yet. Nothing in the level may change during this time, so
    /// that both clients start the turn in the same state.
    /// </summary>
    public bool IsAboutToStart { get; private set; }

    public Location CurrentLocation => Strategy.CurrentLocation;

    /// <summary>Whether the shooter has finished and the turn is waiting for the effects of the shot to end.</summary>
    public bool IsWaitingForActors => Strategy.IsWaitingForActors;

    /// <summary>
    /// Remaining fraction of the turn time, from 1 to 0. Stays at 1 while no timer is running. Negative while this client waits for the
    /// opponent's client to end the turn.
    /// </summary>
    public float TurnTimeLeft => Timer.IsRunning ? Timer.TimeLeftFraction() : 1;

    private TurnStrategy Strategy =>
        strategy ?? throw new InvalidOperationException("The round has no turn strategy yet. The battle mode sets it when it builds the level.");

    private TurnTimer Timer => Object.GetOrAdd<TurnTimer>();

    public void SetStrategy(InputModeType mode)
    {
        strategy?.Dispose();
        strategy = TurnStrategy.Create(mode, this);
    }

    /// <summary>Changes the turn strategy during a round and raises <see cref="ModeChanged"/>.</summary>
    public void ChangeMode(InputModeType mode)
    {
        SetStrategy(mode);
        ModeChanged.Raise(mode);
    }

    public void BeginFirstTurn(Location shooter) => Strategy.BeginFirstTurn(shooter);

    public void NextTurn() => Strategy.NextTurn();

    /// <summary>
    /// Called when the shooter has finished, usually after a shot. The next turn begins when everything has come to rest.
    /// </summary>
    public void OnShotDone()
    {
        StopTurnTimer();
        ShotDone.Raise();
        Strategy.OnShotDone();
    }

    /// <summary>
    /// Called when an archer has died. This can happen at any time, because objects can also fall on archers between shots.
    /// </summary>
    public void OnArcherDied() => Strategy.OnArcherDied();

    public void StopTurnTimer() => Timer.StopTimer();

    /// <summary>Called when all status effects on an archer, such as fire, have acted for this turn.</summary>
    public void OnPostEffectEnd(Location archer)
    {
        this.LogDebug("TurnController -- OnPostEffectEnd");
        Strategy.OnPostEffectEnd();
        PostEffectEnded.Raise(archer);
    }

    public void OnArcherShown(Location shooter) => ArcherShown.Raise(shooter);

    public void OnCamFinishMoving(Location shooter)
    {
        IsAboutToStart = true;
        CamFinishedMoving.Raise(shooter);
        if (RoundController.I.IsMaster) ShotTimerController.I.StartShotTimer();
        else ShotTimerController.I.AwaitReplay();
        CameraSettled.Raise(shooter);
    }

    public void StartTurn(Location shooter)
    {
        Timer.StartTimer(Strategy.OnTurnTimeout);
        TurnCount++;
        IsAboutToStart = false;
        TurnStarted.Raise(shooter);
    }

    public void OnArcherSwitched(Location shooter)
    {
        // The timer of the previous turn may still be running if the opponent's client was authoritative.
        StopTurnTimer();
        ArcherSwitched.Raise(shooter);
    }

    public void NotifyPostEffectEnded(Location shooter) => PostEffectEnded.Raise(shooter);

    public void OnTurnTimeout(Location shooter) => TurnTimedOut.Raise(shooter);

    internal void RaiseShooterFramed(Archer shooter) => ShooterFramed.Raise(shooter);

    internal void RaiseResultKnown(Side winner, string text) => ResultKnown.Raise(winner, text);

    protected override void Dispose() { }
}
