using System.Numerics;
using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// Shows a short shot without zooming. The view pans to the impact point while the arrow flies, and rises with it if the shot is high.
/// </summary>
internal sealed class ArrowWatcherCameraMode(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight) : ArrowCameraMode(arrow, target)
{
    /// <summary>Distance below the centre of the view at which a rising arrow starts to lift the view, in world units.</summary>
    private const float RiseMargin = 0.4f;

    private readonly Vector2 launchPosition = arrow.Transform.Position.XY();

    /// <summary>Greatest horizontal distance that the arrow has reached from its launch position, in world units.</summary>
    private float maxDistance;

    /// <summary>How closely the view follows the arrow's height, from 0 (not at all) to 1 (exactly).</summary>
    private float riseProgress;
    private bool hasRisen;

    protected override void Move(float dt)
    {
        float flightLength = MathF.Abs(launchPosition.X - impactPoint.X);
        maxDistance = MathF.Max(maxDistance, MathF.Abs(ArrowPosition.X - launchPosition.X));
        float progress = flightLength > 0 && float.IsFinite(flightLength) ? (maxDistance / flightLength).Saturate() : 1;

        var position = Rig.Position;
        float x = Further(Target, position.X, float.Lerp(StartView.Middle.X, impactPoint.X, progress));
        bool staysLow = launchPosition.Y + apexHeight <= StartView.Middle.Y;
        float y = staysLow ? float.Lerp(StartView.Middle.Y, impactPoint.Y, progress) : RiseWithArrow(position.Y, dt);
        Rig.SetSizeAndPosition(KeepVisible(ArrowPosition, new(x, y), StartView.Size), StartView.Size);
    }

    private float RiseWithArrow(float y, float dt)
    {
        hasRisen |= ArrowPosition.Y >= StartView.Middle.Y - RiseMargin;
        if (hasRisen) riseProgress = (riseProgress + dt * Rig.BaseSize / StartView.Size).Saturate();
        return float.Lerp(y, ArrowPosition.Y, riseProgress);
    }
}
