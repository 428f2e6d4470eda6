using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A layer of the background that stays before the camera and fills the same part of the view, however near the view comes.</summary>
public sealed class ParallaxBack : Script
{
    /// <summary>Half of what the camera sees at the layer's depth, times this, makes a unit of the layer.</summary>
    public float ScaleFactor { get; init; } = 0.25f;

    protected override void OnCreated() => RoundCamera.I.AttachBackLayer(this);
}
