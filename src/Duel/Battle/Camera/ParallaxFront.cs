using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Foreground layer that stays fixed on screen when the camera moves or zooms.</summary>
public sealed class ParallaxFront : Script
{
    protected override void OnCreated() => RoundCamera.I.AttachFrontLayer(this);
}
