using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>
/// A layer of the background that is so far away that it keeps its size, however near the view comes. It stays before the camera, or nearly so.
/// </summary>
public sealed class ParallaxBack : Script
{
    /// <summary>Half of what the camera sees at the layer's depth, times this, makes a unit of the layer.</summary>
    public float ScaleFactor { get; init; } = 0.25f;

    /// <summary>How far the layer moves the other way when the camera moves by a unit of the world, in units of the layer.</summary>
    public float Drift { get; init; }

    /// <summary>Where the camera looks while the layer is right in the middle.</summary>
    public Vector2 Home { get; init; }

    protected override void OnCreated() => RoundCamera.I.AttachBackLayer(this);

    protected override void OnLateFrame()
    {
        var moved = (Home - RoundCamera.I.MainCam.Transform.Position.XY()) * Drift * Transform.LocalScale.X;
        Transform.LocalPosition = moved.To_XYz(Transform.LocalPosition.Z);
    }
}
