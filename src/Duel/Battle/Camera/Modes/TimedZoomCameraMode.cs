using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Zooms to part of the play area. The bottom left corner of the view stays in place.</summary>
internal sealed class TimedZoomCameraMode : CameraMode
{
    private const float ZoomSeconds = 1 / 3f;

    /// <summary>Half the view width at a factor of 1, as a fraction of the play area's width.</summary>
    private const float HalfWidthFraction = 0.2f;

    private readonly CameraGlide glide;
    private Action? finalCallback;

    /// <param name="factor">Final view size. 1 shows 40% of the play area's width, and smaller values zoom in further.</param>
    /// <param name="final">Called when the zoom is complete.</param>
    public TimedZoomCameraMode(float factor, Action? final)
    {
        finalCallback = final;

        float ratio = ScreenExt.GetCurrentRatio();
        float size = Rig.PlayRect.Width * HalfWidthFraction * ratio * factor;
        float change = Rig.Size - size;
        var start = new CameraView(Rig.Position, Rig.BaseSize);
        var end = new CameraView(Rig.Position - new Vector2(change / ratio, change), size);
        glide = new(start, end, ZoomSeconds);
    }

    public override void Step(float dt)
    {
        glide.Advance(dt);
        if (!glide.IsOver) return;

        var callback = finalCallback;
        finalCallback = null;
        callback?.Invoke();
    }
}
