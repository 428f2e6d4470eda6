using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Controls the battle camera by running one <see cref="ICameraMode"/> at a time. Each request replaces the current mode. Most requests are
/// ignored while the camera is locked, or while a <see cref="MoveTo"/> callback is still pending.
/// </summary>
public sealed class CameraBehavior : Script
{
    /// <summary>Delay before the first camera move of a battle, in seconds. Gives the transition screen time to disappear.</summary>
    private const float EntryDelay = 1.5f;

    /// <summary>
    /// Height in world units. If the view's bottom edge is above it, the camera has to follow falling objects to keep them in view.
    /// </summary>
    private const float HighViewBottom = 0.1f;

    /// <summary>
    /// Raised when the camera turns to an archer who is about to shoot, and again when it zooms out as they aim. Listeners should close any
    /// panel that covers the archer.
    /// </summary>
    public event Action? ShowingAim;

    public ICameraMode? CurrentMode { get; private set; }

    /// <summary>Whether requests for a new camera mode are ignored. The current mode keeps running.</summary>
    public bool IsLocked { get; set; }

    private static RoundCamera Rig => RoundCamera.I;

    /// <summary>
    /// Moves the camera to an archer. While the camera is locked, this does nothing and the callbacks are never called. The first move of a
    /// battle ignores the lock and also hides the transition screen.
    /// </summary>
    /// <param name="archer">The archer to show.</param>
    /// <param name="transitional">Called every frame during the move until it returns true.</param>
    /// <param name="final">Called when the camera has arrived.</param>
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

    /// <summary>Shows an archer and the arrow flying towards them.</summary>
    public void ReceiveArrow(ArcherBody body, ArrowController arrow) => Begin(() => TargetCameraMode.On(body, arrow));

    public void FollowTarget(Transform target) => Begin(() => TargetCameraMode.Behind(target));

    /// <summary>Shows the flight of an arrow.</summary>
    /// <param name="arrow">An arrow that has just been shot.</param>
    /// <param name="target">The side that the arrow is flying towards.</param>
    /// <param name="impactPoint">The predicted impact point.</param>
    /// <param name="apexHeight">Maximum height of the arrow above its launch position, in world units.</param>
    public void FollowArrow(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight) =>
        Begin(() => ArrowCameraMode.Create(arrow, target, impactPoint, apexHeight));

    /// <summary>Follows a group of arrows by moving along the trajectory of <paramref name="arrow"/>.</summary>
    public void FollowArrows(ArrowController arrow, Side target) => Begin(() => new MultiArrowCameraMode(arrow, target));

    /// <summary>
    /// Keeps all objects in <see cref="MovingObjectsAgregator"/> in view. If the camera is following an arrow, that arrow is included.
    /// </summary>
    public void FollowMovingObjects()
    {
        if (CurrentMode is MovingObjectsCameraMode) return;

        if (!IsLocked && CurrentMode is ArrowCameraMode { Arrow.Object.IsDestroyed: false } arrowMode)
            MovingObjectsAgregator.I.AddArrow(arrowMode.Arrow);
        Begin(static () => new MovingObjectsCameraMode());
    }

    /// <summary>
    /// Follows a falling object along with the current arrow. Does nothing if the camera isn't following an arrow, or if the object stays
    /// in view anyway.
    /// </summary>
    public void ShowFalling(Transform fallingObject)
    {
        if (CurrentMode is not ArrowCameraMode || Rig.ViewBounds.Bottom <= HighViewBottom) return;
        MovingObjectsAgregator.I.AddObject(fallingObject);
        FollowMovingObjects();
    }

    public void ZoomOut() => Begin(static () => new ZoomOutCameraMode());

    /// <summary>Zooms to part of the play area. The bottom left corner of the view stays in place.</summary>
    /// <param name="factor">Final view size. 1 shows 40% of the play area's width, and smaller values zoom in further.</param>
    /// <param name="final">Called when the zoom is complete.</param>
    public void TimedZoom(float factor, Action? final) => Begin(() => new TimedZoomCameraMode(factor, final));

    /// <summary>Shows an archer before the shot, and zooms out while they aim.</summary>
    /// <param name="archer">An archer who is about to aim.</param>
    /// <param name="zoomedOut">Whether the view is currently zoomed out and has to return to the archer first.</param>
    public void ShowAim(Archer archer, bool zoomedOut)
    {
        if (!archer.IsDead) Begin(() => new ZoomingAimCameraMode(archer, zoomedOut));
    }

    /// <summary>Zooms out while an archer aims, and back in afterwards.</summary>
    /// <param name="controller">The archer's controller.</param>
    /// <param name="reach">Maximum view width, as a fraction of the distance from the archer to the far end of the play area.</param>
    public void FollowAim(ArcherController controller, float reach) => Begin(() => new AimCameraMode(controller, reach));

    /// <summary>Zooms out until nearly the whole play area is visible.</summary>
    /// <param name="archer">The archer to return to when the player taps or drags.</param>
    /// <param name="final">Called when the zoom is complete.</param>
    public void ShowOverview(Archer archer, Action? final) => Begin(() => new OverviewCameraMode(archer, final));

    /// <summary>Lets the player pinch to zoom between the archer and the overview.</summary>
    public void PinchZoom(Archer archer) => Begin(() => new PinchZoomCameraMode(archer));

    /// <summary>Stops the current mode, even if the camera is locked.</summary>
    public void StopCurrentMode()
    {
        var previousMode = CurrentMode;
        CurrentMode = null;
        if (previousMode is null) return;
        previousMode.Dispose();
        if (previousMode.UsesFixedUpdate) Rig.Settle();
    }

    public void StopIfUnlocked()
    {
        if (!IsLocked) StopCurrentMode();
    }

    /// <summary>Notifies the current mode that an arrow has come to a stop.</summary>
    /// <param name="kind">Unused, always 0.</param>
    public void OnArrowEnded(byte kind) => CurrentMode?.OnArrowEnded(kind);

    /// <summary>Calls an action once, as soon as no camera mode is running.</summary>
    public void WhenIdle(Action action) => RunByCondition(() => CurrentMode is null, action);

    /// <summary>Sets up the camera for a duel. Limits it to the level bounds and frames the archers on both sides.</summary>
    public void SetFightState()
    {
        var left = GetSidePosition(Side.Left);
        var right = GetSidePosition(Side.Right);
        float width = right.X - left.X + 2 * RoundCamera.ArcherMarginX;
        float zoomFactor = width / 2 * ScreenExt.GetCurrentRatio() / Rig.BaseSize;
        var middle = (left + right) / 2 + new Vector2(0, RoundCamera.ArcherMarginY);
        Rig.SetView(LevelController.I.Bounds, zoomFactor, middle);
    }

    /// <summary>
    /// Limits the camera to the area marked by <see cref="DollShoterController"/>. Currently not used by any battle mode.
    /// </summary>
    public void SetShooterState() => Rig.SetView(DollShoterController.I.Bounds, 1, default);

    internal void RaiseShowingAim() => ShowingAim.Raise();

    protected override void OnFrame()
    {
        if (CurrentMode is { UsesFixedUpdate: false } mode) mode.Step(Time.Delta);
    }

    protected override void OnFixedStep()
    {
        if (CurrentMode is { UsesFixedUpdate: true } mode) mode.Step(Time.FixedDelta);
    }

    protected override void OnDestroyed() => CurrentMode?.Dispose();

    /// <summary>Returns the x coordinate of the first archer on a side, and the average y coordinate of all archers there.</summary>
    private static Vector2 GetSidePosition(Side side)
    {
        var archers = RoundController.I.GetArchers(side);
        return new(archers[0].Body.Position.X, archers.Average(static a => a.Body.Position.Y));
    }

    private void Begin(Func<ICameraMode> create)
    {
        if (!IsLocked && CurrentMode is not CameraMoveTransition { IsAwaited: true }) Replace(create);
    }

    /// <summary>
    /// Stops the current mode, then creates the next one. The order matters because constructors read the camera position.
    /// </summary>
    private void Replace(Func<ICameraMode> create)
    {
        StopCurrentMode();
        CurrentMode = create();
    }
}
