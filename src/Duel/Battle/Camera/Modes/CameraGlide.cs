using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Moves and zooms the camera from one view to another at constant speed.</summary>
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
