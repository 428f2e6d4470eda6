using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Horizontally mirrors the image of the camera on the same object while this component is enabled.</summary>
public sealed class InverseCamera : Script
{
    protected override void OnEnabled() => SetMirrored(true);

    protected override void OnDisabled() => SetMirrored(false);

    private void SetMirrored(bool isMirrored)
    {
        if (Get<Camera>() is { } camera) camera.IsMirrored = isMirrored;
    }
}
