using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Plays the sound of a dropped shield that hits something. Limited to a few times, because the shield keeps touching the ground.
/// </summary>
public sealed class ShieldCollisionSound : Script
{
    /// <summary>Minimum time between two sounds, in seconds.</summary>
    private const float Pause = 0.15f;

    /// <summary>The sound stops once it has played more often than this. It therefore plays four times.</summary>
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
