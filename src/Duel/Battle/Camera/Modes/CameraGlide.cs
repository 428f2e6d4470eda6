using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>The way from one view to another, at an even pace.</summary>
/// <param name="from">Where it begins.</param>
/// <param name="to">Where it ends.</param>
/// <param name="seconds">How long it takes.</param>
internal sealed class CameraGlide(CameraView from, CameraView to, float seconds)
{
    private float progress;

    public bool IsOver => progress >= 1;

    public void Advance(float dt)
    {
        if (IsOver) return;
        progress = (progress + dt / seconds).Saturate();
        CameraView.Between(from, to, progress).Show();
    }
}
