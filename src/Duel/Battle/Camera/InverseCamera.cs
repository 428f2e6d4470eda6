using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Put on a camera, it exchanges left and right in all that this camera shows. Others are not touched.</summary>
public sealed class InverseCamera : Script
{
    protected override void OnEnabled() => SetMirrored(true);

    protected override void OnDisabled() => SetMirrored(false);

    private void SetMirrored(bool mirrored)
    {
        if (Get<Camera>() is { } camera) camera.IsMirrored = mirrored;
    }
}
