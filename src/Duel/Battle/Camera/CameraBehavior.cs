using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Decides what the battle's camera does: one mode at a time, and each request replaces the former one. Only the way to the next shooter isn't left before its end,
/// unless it leads to somebody else.
/// </summary>
public sealed class CameraBehavior : Script
{
    /// <summary>The screen that has covered the change of scene opens first.</summary>
    private const float EntryDelay = 1.5f;

    private const float HighView = 0.1f;

    /// <summary>It shows an archer who is about to shoot, or makes room for his aim: nothing should lie before him.</summary>
    public event Action? ShowsAim;

    public ICameraMode? CurrentMode { get; private set; }

    /// <summary>Refuses new requests; the present mode goes on.</summary>
    public bool IsLocked { get; set; }

    private static RoundCamera Rig => RoundCamera.I;

    /// <summary>Brings an archer into view. While the camera is locked nothing happens, and nobody is called.</summary>
    /// <param name="archer">Who comes into view.</param>
    /// <param name="transitional">Asked in each frame until it is true.</param>
    /// <param name="final">Called on arrival.</param>
    public void MoveTo(ArcherBody archer, Func<bool>? transitional, Action? final)
    {
        if (!UITransitionEffect.Exists || !UITransitionEffect.I.IsShown)
        {
            if (!IsLocked) Replace(Move);
            return;
        }
        UITransitionEffect.I.Hide();
        RunDelayed(EntryDelay, () => Replace(Move));

        ICameraMode Move() => new CameraMoveTransition(RoundCamera.GetArcherViewPoint(archer), transitional, final);
    }

    public void FocusArcher(ArcherBody body) => Begin(() => TargetCameraMode.On(body));

    /// <summary>Waits with an archer for the arrow that flies at him.</summary>
    public void ReceiveArrow(ArcherBody body, ArrowController arrow) => Begin(() => TargetCameraMode.On(body, arrow));

    public void FollowTarget(Transform target) => Begin(() => TargetCameraMode.Behind(target));

    /// <param name="arrow">That has just been shot.</param>
    /// <param name="target">The side that it flies to.</param>
    /// <param name="impactPoint">Where it will come down.</param>
    /// <param name="apexHeight">How far above its start it will rise.</param>
    public void FollowArrow(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight) =>
        Begin(() => ArrowCameraMode.Create(arrow, target, impactPoint, apexHeight));

    /// <summary>Follows the way that several arrows have in common.</summary>
    public void FollowArrows(ArrowController arrow, Side target) => Begin(() => new MultiArrowCameraMode(arrow, target));

    /// <summary>Shows what <see cref="MovingObjectsAgregator"/> holds, and an arrow that it has followed so far.</summary>
    public void FollowMovingObjects()
    {
        if (CurrentMode is MovingObjectsCameraMode) return;
        if (!IsLocked && CurrentMode is ArrowCameraMode { Arrow.Object.IsDestroyed: false } shown) MovingObjectsAgregator.I.AddArrow(shown.Arrow);
        Begin(static () => new MovingObjectsCameraMode());
    }

    /// <summary>Shows what was shot down beside the arrow, if the view is high enough for it to leave it.</summary>
    public void ShowFalling(Transform it)
    {
        if (CurrentMode is not ArrowCameraMode || Rig.ViewBounds.Bottom <= HighView) return;
        MovingObjectsAgregator.I.AddObject(it);
        FollowMovingObjects();
    }

    public void ZoomOut() => Begin(static () => new ZoomOutCameraMode());

    /// <param name="factor">The smaller, the nearer.</param>
    /// <param name="final">Called at the end.</param>
    public void TimedZoom(float factor, Action? final) => Begin(() => new TimedZoomCameraMode(factor, final));

    /// <param name="archer">Who is about to aim.</param>
    /// <param name="zoomedOut">The view comes from further away.</param>
    public void ShowAim(Archer archer, bool zoomedOut)
    {
        if (!archer.IsDead) Begin(() => new ZoomingAimCameraMode(archer, zoomedOut));
    }

    /// <summary>Shows the more, the longer he aims.</summary>
    /// <param name="controller">Whoever moves the archer.</param>
    /// <param name="reach">The part of the place of play that one sees at most.</param>
    public void FollowAim(ArcherController controller, float reach) => Begin(() => new AimCameraMode(controller, reach));

    /// <summary>Shows nearly the whole place of play.</summary>
    public void ShowOverview(Archer archer, Action? final) => Begin(() => new OverviewCameraMode(archer, final));

    /// <summary>Two fingers lead the camera.</summary>
    public void PinchZoom(Archer archer) => Begin(() => new PinchZoomCameraMode(archer));

    /// <summary>Also while the camera is locked.</summary>
    public void StopCurrentMode()
    {
        var former = CurrentMode;
        CurrentMode = null;
        if (former is null) return;
        former.Dispose();
        if (former.UsesFixedUpdate) Rig.Settle();
    }

    public void StopIfUnlocked()
    {
        if (!IsLocked) StopCurrentMode();
    }

    /// <summary>The arrow that one follows has come to an end.</summary>
    /// <param name="kind">Always 0.</param>
    public void OnArrowEnded(byte kind) => CurrentMode?.OnArrowEnded(kind);

    /// <summary>Calls back once, as soon as no mode runs.</summary>
    public void WhenIdle(Action action) => RunByCondition(() => CurrentMode is null, action);

    /// <summary>Frames both sides of a duel.</summary>
    public void SetFightState()
    {
        float left = GetPlace(Side.Left).X, right = GetPlace(Side.Right).X;
        float width = right - left + 2 * RoundCamera.ArcherMarginX;
        var middle = (GetPlace(Side.Left) + GetPlace(Side.Right)) / 2 + new Vector2(0, RoundCamera.ArcherMarginY);
        Rig.SetView(LevelController.I.Bounds, width / 2 * ScreenExt.GetCurrentRatio() / Rig.BaseSize, middle);
    }

    /// <summary>Frames the place of the doll shooter.</summary>
    public void SetShooterState() => Rig.SetView(DollShoterController.I.Place, 1, default);

    internal void RaiseShowsAim() => ShowsAim.Raise();

    protected override void OnFrame()
    {
        if (CurrentMode is { UsesFixedUpdate: false } mode) mode.Step(Time.Delta);
    }

    protected override void OnFixedStep()
    {
        if (CurrentMode is { UsesFixedUpdate: true } mode) mode.Step(Time.FixedDelta);
    }

    protected override void OnDestroyed() => CurrentMode?.Dispose();

    /// <summary>The first archer of a side, at the mean height of them all.</summary>
    private static Vector2 GetPlace(Side side)
    {
        var archers = RoundController.I.GetArchers(side);
        return new(archers[0].Body.Position.X, archers.Average(static a => a.Body.Position.Y));
    }

    private void Begin(Func<ICameraMode> create)
    {
        if (!IsLocked && CurrentMode is not CameraMoveTransition { IsAwaited: true }) Replace(create);
    }

    /// <summary>The former mode has left the camera where the new one finds it.</summary>
    private void Replace(Func<ICameraMode> create)
    {
        StopCurrentMode();
        CurrentMode = create();
    }
}
