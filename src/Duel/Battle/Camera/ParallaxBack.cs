using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Distant background layer that shifts only slightly when the camera moves, and keeps its size on screen when it zooms.</summary>
public sealed class ParallaxBack : Script
{
    /// <summary>Size on screen of one unit in the layer's local space, as a fraction of half the screen height.</summary>
    public float ScaleFactor { get; init; } = 0.25f;

    /// <summary>
    /// Strength of the parallax effect, in the layer's local units per world unit of camera movement. At 0, the layer stays fixed on
    /// screen.
    /// </summary>
    public float Drift { get; init; }

    /// <summary>Camera position at which the layer is centred on screen.</summary>
    public Vector2 Home { get; init; }

    protected override void OnCreated() => RoundCamera.I.AttachBackLayer(this);

    protected override void OnLateFrame()
    {
        var offset = (Home - RoundCamera.I.MainCam.Transform.Position.XY()) * Drift * Transform.LocalScale.X;
        Transform.LocalPosition = offset.To_XYz(Transform.LocalPosition.Z);
    }
}
