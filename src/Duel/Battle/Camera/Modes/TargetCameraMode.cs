using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Comes to rest on something that may still move, in the closest view.</summary>
/// <param name="target">What one shall see.</param>
/// <param name="offset">The middle of the view, from there.</param>
/// <param name="moveRate">The part of the way that it makes in a second, roughly.</param>
/// <param name="zoomRate">The same for the size of the view.</param>
/// <param name="arrow">Stays in view as long as it flies, and isn't there before the view.</param>
internal sealed class TargetCameraMode(Transform target, Vector2 offset, float moveRate, float zoomRate, ArrowController? arrow = null) : CameraMode
{
    /// <summary>Seconds that the way to him takes at least.</summary>
    private const float Latest = 0.1f;

    /// <summary>Of an archer with his hat, and of the panels above him.</summary>
    private const float Height = 3.2f;

    /// <summary>Seconds in which one sees what splashes up where the arrow has fallen into the depth.</summary>
    private const float SplashTime = 0.7f;

    private Vector2 arrowPlace;
    private float splashLeft;

    public override bool UsesFixedUpdate => true;

    /// <summary>On an archer, whom a hit may throw about.</summary>
    /// <param name="body">His.</param>
    /// <param name="arrow">That flies at him.</param>
    public static TargetCameraMode On(ArcherBody body, ArrowController? arrow = null) => new(body.Stuff.Footing, AboveFeet, 2, 2, arrow);

    /// <summary>Right behind something that falls.</summary>
    public static TargetCameraMode Behind(Transform it) => new(it, default, 5, 1);

    public override void Step(float dt)
    {
        if (target.Object.IsDestroyed) return;
        var goal = target.Position.XY() + offset;
        float? time = arrow.IsAlive() ? TimeToReach(arrow, goal) : null;
        float rate = time is { } left ? MathF.Max(moveRate, 1 / MathF.Max(left, Latest)) : moveRate;
        var view = new CameraView(Vector2.Lerp(Rig.Position, goal, MathF.Min(1, rate * dt)), float.Lerp(Rig.Size, Rig.BaseSize, MathF.Min(1, zoomRate * dt)));
        if (arrow.IsAlive()) (arrowPlace, splashLeft) = (arrow.GetPosition2D(), arrow.GetPosition2D().Y < target.Position.Y ? SplashTime : 0);
        else splashLeft -= dt;
        (arrow.IsAlive() || splashLeft > 0 ? WithArrow(view) : view).Show();
    }

    /// <summary>If it misses him and falls on, one sees more, and both of them.</summary>
    private CameraView WithArrow(CameraView view)
    {
        float size = MathF.Max(view.Size, (target.Position.Y + Height - arrowPlace.Y + Margin) / 2);
        var lead = arrow.IsAlive() ? arrow.Flight.At(arrow.Flight.FlownTime + RoundCamera.Softness) - arrowPlace : default;
        return new(KeepIn(arrowPlace, view.Middle, size, lead), size);
    }
}
