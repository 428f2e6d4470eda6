using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>The clatter of a shield that falls: a few times, not all the time that it lies there.</summary>
public sealed class ShieldCollisionSound : Script
{
    private const float Pause = 0.15f;
    private const int PlayLimit = 3;

    private int playCount;
    private bool isMuted = true, isCooling;

    public void SetMuted(bool muted)
    {
        isMuted = muted;
        if (!muted) playCount = 0;
    }

    public void Play()
    {
        if (isMuted || isCooling || playCount > PlayLimit) return;
        SoundManager.PlaySound("ShieldCollision", Transform.Position);
        playCount++;
        isCooling = true;
        RunDelayed(Pause, () => isCooling = false);
    }
}
