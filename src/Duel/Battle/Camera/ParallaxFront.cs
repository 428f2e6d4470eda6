using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>A layer in front of the battle that stays where it is on the screen.</summary>
public sealed class ParallaxFront : Script
{
    protected override void OnCreated() => RoundCamera.I.AttachFrontLayer(this);
}
