using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Battle;

/// <summary>
/// Lets a local player control an archer by touch, mouse or gamepad. Shows a preview of the arrow's path while the player aims.
/// </summary>
public sealed class ArcherInputController : ArcherController
{
    /// <summary>Aim direction at the start of a battle. 0 is straight down, 0.5 is straight ahead, 1 is straight up.</summary>
    private const float InitialAim = 0.6f;

    /// <summary>Aim direction after the player shoots or stops aiming, on the same scale as <see cref="InitialAim"/>.</summary>
    private const float DefaultAim = 0.5f;

    /// <summary>How quickly the archer's arms follow the player's aim, per second. Higher values follow more closely.</summary>
    private const float AimRate = 10;

    private ArcherInputMode mode = null!;
    private IAimInput[] inputs = [];
    private float targetAim = InitialAim, currentAim = InitialAim, pull;

    /// <summary>Trajectory of the player's previous shot, shown as a reference while they aim. Null before the first shot.</summary>
    private ShotTrajectory? lastShot;

    /// <summary>Initialises the controller. Called once.</summary>
    /// <param name="setup">An <see cref="InputSetup"/>.</param>
    public override void Setup(object setup)
    {
        mode = ArcherInputMode.Create(((InputSetup)setup).Mode, this);
        inputs = [new DragAimInput(this, Archer.OpponentSide, Stage.Screen.DotsPerInch), new AxisAimInput(this)];
        Body.ActionStarted += CancelAim;
        ListenToTurns(OnArcherShown, OnArcherSwitched, OnPostEffectEnded, OnTurnTimedOut);
        var turns = TurnController.I;
        Listen(() => turns.ModeChanged += OnModeChanged, () => turns.ModeChanged -= OnModeChanged);
    }

    /// <summary>Whether the player may aim. Other actions, such as changing arrows, are always allowed.</summary>
    public bool MayAim { get; set; } = true;

    /// <summary>Called when the player begins to aim.</summary>
    public void BeginAim() => Archer.Notifier.BeginAim();

    /// <summary>Updates the aim and the preview of the arrow's path. Called every frame while the player is aiming.</summary>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    public void PullAim(float aim, float pull)
    {
        (targetAim, this.pull) = (aim, pull);
        currentAim += (targetAim - currentAim) * MathF.Min(1, AimRate * Time.Delta);
        Archer.Notifier.PullAim(currentAim, pull);

        int dots = (int)Archer.Bow.Aim;
        RoundUI.I.DrawAimDots(GetTrajectory(currentAim + Archer.AimAngleOffset), Archer.Side, dots, MathUtils.IsAboveMinPower(pull));
        if (lastShot is { } shot) RoundUI.I.DrawTrackDots(shot, Archer.Side, dots);
    }

    /// <summary>Called when the player stops aiming.</summary>
    /// <param name="shoot">Pass true to shoot, or false to relax the bow.</param>
    public void EndAim(bool shoot)
    {
        if (shoot)
        {
            lastShot = GetTrajectory(currentAim + Archer.AimAngleOffset);
            Archer.Notifier.Shoot(currentAim, pull);
            mode.OnShot();
        }
        else Archer.Notifier.EndAim();
        (pull, currentAim) = (0, DefaultAim);
    }

    protected override void OnFrame()
    {
        bool isAimBlocked = !MayAim || RoundUI.IsCovered || RoundController.I.IsEnded;
        if (isAimBlocked) CancelAim();                      // a popup can open while the player is aiming

        foreach (var input in inputs)
            if (CanAct && !isAimBlocked) input.Step();
        if (CanAct) mode.Tick(Time.Delta);
    }

    private bool CanAct => mode.IsActive && Body.IsReady;

    private ShotTrajectory GetTrajectory(float aim) => ShotTrajectory.Of(Archer, aim, pull);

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
