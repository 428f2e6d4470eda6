using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>
/// Plays a sound when a dropped shield hits something. The number of repetitions is limited, because the shield keeps touching the ground.
/// </summary>
public sealed class ShieldCollisionSound : Script
{
    /// <summary>Minimum time between sounds, in seconds.</summary>
    private const float Pause = 0.15f;

    /// <summary>Maximum number of repetitions after the sound has played once.</summary>
    private const int MaxRepetitions = 3;

    private int playCount;
    private bool isMuted = true, isCooling;

    public void SetMuted(bool muted)
    {
        isMuted = muted;
        if (!muted) playCount = 0;
    }

    public void Play()
    {
        if (isMuted || isCooling || playCount > MaxRepetitions) return;
        SoundManager.PlaySound("ShieldCollision", Transform.Position);
        playCount++;
        isCooling = true;
        RunDelayed(Pause, () => isCooling = false);
    }
}
