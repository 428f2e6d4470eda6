using System.Numerics;
using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Stays where it is and looks after an arrow that doesn't fly far: it turns to where that will come down, and rises with it.</summary>
internal sealed class ArrowWatcherCameraMode(ArrowController arrow, Side target, Vector2 impactPoint, float apexHeight) : ArrowCameraMode(arrow, target)
{
    private const float RiseMargin = 0.4f;

    private readonly Vector2 arrowStart = arrow.Transform.Position.XY();
    private float furthest, rising;
    private bool hasRisen;

    protected override void Move(float dt)
    {
        float length = MathF.Abs(arrowStart.X - impactPoint.X);
        furthest = MathF.Max(furthest, MathF.Abs(Place.X - arrowStart.X));
        float progress = length > 0 && float.IsFinite(length) ? (furthest / length).Saturate() : 1;
        var now = Rig.Position;
        float x = Further(Target, now.X, float.Lerp(Start.Middle.X, impactPoint.X, progress)), y;
        if (arrowStart.Y + apexHeight <= Start.Middle.Y) y = float.Lerp(Start.Middle.Y, impactPoint.Y, progress);
        else
        {
            hasRisen |= Place.Y >= Start.Middle.Y - RiseMargin;
            if (hasRisen) rising = (rising + dt * Rig.BaseSize / Start.Size).Saturate();
            y = float.Lerp(now.Y, Place.Y, rising);
        }
        Rig.SetSizeAndPosition(KeepIn(Place, new(x, y), Start.Size), Start.Size);
    }
}
