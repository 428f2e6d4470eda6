using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>Moves the archer of a player at this machine: takes aim and pull from his hand or his game pad, and shows him where the arrow would fly.</summary>
public sealed class ArcherInputController : ArcherController
{
    private const float FirstAim = 0.6f, RestingAim = 0.5f;

    /// <summary>The archer's arms follow the player's hand with some weight: so much of the way that is left they go in a second.</summary>
    private const float AimRate = 10;

    private ArcherInputMode mode = null!;
    private IAimInput[] inputs = [];
    private float targetAim = FirstAim, currentAim = FirstAim, pull;
    private ShotTrajectory? lastShot;

    /// <param name="setup"><see cref="InputSetup"/>.</param>
    public override void Setup(object setup)
    {
        mode = ArcherInputMode.Create(((InputSetup)setup).Mode, this);
        inputs = [new DragAimInput(this, Archer.OpponentSide, Stage.Screen.DotsPerInch), new AxisAimInput(this)];
        Body.ActionStarted += CancelAim;
        ListenToTurns(OnArcherShown, OnArcherSwitched, OnPostEffectEnded, OnTurnTimedOut);
        var turns = TurnController.I;
        Listen(() => turns.ModeChanged += OnModeChanged, () => turns.ModeChanged -= OnModeChanged);
    }

    /// <summary>Off, he can do everything but aim.</summary>
    public bool MayAim { get; set; } = true;

    /// <summary>The player reaches for the string.</summary>
    public void BeginAim() => Archer.Notifier.BeginAim();

    /// <summary>Each frame while he aims.</summary>
    /// <param name="aim">0 down, 0.5 ahead, 1 up.</param>
    /// <param name="pull">0 to 1.</param>
    public void PullAim(float aim, float pull)
    {
        (targetAim, this.pull) = (aim, pull);
        currentAim += (targetAim - currentAim) * MathF.Min(1, AimRate * Time.Delta);
        Archer.Notifier.PullAim(currentAim, pull);
        int dots = (int)Archer.Bow.Aim;
        RoundUI.I.DrawAimDots(Track(currentAim + Archer.AimAngleOffset), Archer.Side, dots, MathUtils.IsAboveMinPower(pull));
        if (lastShot is { } shot) RoundUI.I.DrawTrackDots(shot, Archer.Side, dots);
    }

    /// <param name="shoot">Else the string goes back.</param>
    public void EndAim(bool shoot)
    {
        if (shoot)
        {
            lastShot = Track(currentAim + Archer.AimAngleOffset);
            Archer.Notifier.Shoot(currentAim, pull);
            mode.OnShot();
        }
        else Archer.Notifier.EndAim();
        (pull, currentAim) = (0, RestingAim);
    }

    protected override void OnFrame()
    {
        bool isHindered = !MayAim || RoundUI.IsCovered || RoundController.I.IsEnded;
        if (isHindered) CancelAim();                                // Escape comes while he holds the string
        foreach (var input in inputs)
            if (CanAct && !isHindered) input.Step();
        if (CanAct) mode.Tick(Time.Delta);
    }

    private bool CanAct => mode.IsActive && Body.IsReady;

    private ShotTrajectory Track(float aim) => ShotTrajectory.Of(Archer, aim, pull);

    private void CancelAim()
    {
        foreach (var input in inputs) input.Cancel();
    }

    private void OnArcherShown(Location shooter)
    {
        if (OnWisplingShownHandler(shooter)) mode.OnArcherShown();
    }

    private void OnArcherSwitched(Location shooter)
    {
        if (IsOwn(shooter)) mode.StartTurn();
    }

    private void OnPostEffectEnded(Location archer)
    {
        if (IsOwn(archer)) mode.OnPostEffectEnd();
    }

    private void OnTurnTimedOut(Location shooter)
    {
        if (!IsOwn(shooter)) return;
        CancelAim();
        mode.OnTurnTimeout();
    }

    private void OnModeChanged(InputModeType type)
    {
        CancelAim();
        mode.Dispose();
        Body.ResetAimState();
        mode = ArcherInputMode.Create(type, this);
    }
}
