using System.Numerics;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Zooms to a part of the place of play; what is in the lower left corner stays there.</summary>
internal sealed class TimedZoomCameraMode : CameraMode
{
    private const float Duration = 1 / 3f, PartOfWidth = 0.2f;

    private readonly CameraGlide glide;
    private Action? final;

    /// <param name="factor">The smaller, the nearer.</param>
    /// <param name="final">Called at the end.</param>
    public TimedZoomCameraMode(float factor, Action? final)
    {
        float ratio = ScreenExt.GetCurrentRatio(), size = Rig.PlayRect.Width * PartOfWidth * ratio * factor, change = Rig.Size - size;
        (this.final, glide) = (final, new(new(Rig.Position, Rig.BaseSize), new(Rig.Position - new Vector2(change / ratio, change), size), Duration));
    }

    public override void Step(float dt)
    {
        glide.Advance(dt);
        if (!glide.IsOver) return;
        var call = final;
        final = null;
        call?.Invoke();
    }
}
