using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Where the whole battle learns whose turn it is and how far it has come. In the order of a turn: <see cref="ArcherSwitched"/>, <see cref="ArcherShown"/>,
/// <see cref="CamFinishedMoving"/>, <see cref="CameraSettled"/>, <see cref="TurnStarted"/>, then <see cref="ShotDone"/> or <see cref="TurnTimedOut"/>. Who
/// belongs to an archer acts only on that archer's place.
/// </summary>
public sealed class TurnController : MonoSingleton<TurnController>, ITurnController, IDebugLogger
{
    private TurnStrategy? strategy;

    public event Action<InputModeType>? ModeChanged;

    /// <summary>The camera has come to rest on who shoots next.</summary>
    public event Action<Archer>? ShooterFramed;

    /// <summary>Before anybody acts on the new shooter: in an online battle this decides which game is the master.</summary>
    public event Action<Location>? CamFinishedMoving;

    public event Action<Location>? ArcherShown;

    public event Action<Location>? TurnStarted;

    public event Action<Location>? ArcherSwitched;

    public event Action<Location>? CameraSettled;

    /// <summary>Fire, poison and the like have done what they do at the beginning of this archer's turn.</summary>
    public event Action<Location>? PostEffectEnded;

    public event Action? ShotDone;

    public event Action<Location>? TurnTimedOut;

    /// <summary>The round is decided: the winner's side, and what there is to say of it.</summary>
    public event Action<Side, string>? ResultKnown;

    /// <summary>Turns started in this round, with the present one.</summary>
    public int TurnCount { get; private set; }

    /// <summary>The camera has reached the shooter, and he isn't ready yet. Nothing of the level changes by itself now, so that both games begin the turn with the same.</summary>
    public bool IsAboutToStart { get; private set; }

    public Location CurrentLocation => Strategy.CurrentLocation;

    /// <summary>The shot is over for the shooter, but not for what it has set off.</summary>
    public bool IsWaitingForActors => Strategy.IsWaitingForActors;

    /// <summary>From 1 to 0; below 0 while the game waits for the other player's. 1 while no time runs.</summary>
    public float TurnTimeLeft => Timer.IsRunning ? Timer.TimeLeftFraction() : 1;

    private TurnStrategy Strategy => strategy ?? throw new InvalidOperationException("The round has no turn strategy yet: the battle's mode sets it with the level.");

    private TurnTimer Timer => Object.GetOrAdd<TurnTimer>();

    public void SetStrategy(InputModeType mode)
    {
        strategy?.Dispose();
        strategy = TurnStrategy.Create(mode, this);
    }

    /// <summary>Within a running round.</summary>
    public void ChangeMode(InputModeType mode)
    {
        SetStrategy(mode);
        ModeChanged.Raise(mode);
    }

    public void BeginFirstTurn(Location shooter) => Strategy.BeginFirstTurn(shooter);

    public void NextTurn() => Strategy.NextTurn();

    /// <summary>The shooter has let go.</summary>
    public void OnShotDone()
    {
        StopTurnTimer();
        ShotDone.Raise();
        Strategy.OnShotDone();
    }

    /// <summary>By whatever: something can also fall on him while nobody shoots.</summary>
    public void OnArcherDied() => Strategy.OnArcherDied();

    public void StopTurnTimer() => Timer.StopTimer();

    /// <summary>What lasts on an archer has acted for this turn.</summary>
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
        StopTurnTimer();                                            // of the former turn, in the game that has only watched it
        ArcherSwitched.Raise(shooter);
    }

    public void NotifyPostEffectEnded(Location shooter) => PostEffectEnded.Raise(shooter);

    public void OnTurnTimeout(Location shooter) => TurnTimedOut.Raise(shooter);

    internal void RaiseShooterFramed(Archer shooter) => ShooterFramed.Raise(shooter);

    internal void RaiseResultKnown(Side winner, string text) => ResultKnown.Raise(winner, text);

    protected override void Dispose() { }
}
