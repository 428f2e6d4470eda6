using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>
/// Limits the frame rate and spaces frames evenly. Adds no delay if vertical sync already keeps the frame rate below the limit.
/// </summary>
internal sealed class FramePacer
{
    private const ulong NanosecondsPerSecond = 1_000_000_000;
    private ulong nextFrameTime;

    /// <summary>Waits until the next frame is due at the given frame rate.</summary>
    public void Wait(int framesPerSecond)
    {
        ulong now = SDL_GetTicksNS();
        ulong frameDuration = NanosecondsPerSecond / (ulong)Math.Clamp(framesPerSecond, 1, 1000);

        // SDL's precise delay would keep a CPU core busy for the last millisecond. This one is only about 0.1 ms late.
        if (nextFrameTime > now) SDL_DelayNS(nextFrameTime - now);
        // Don't make up for lost time, because a burst of quick frames would be visible.
        nextFrameTime = Math.Max(nextFrameTime, now) + frameDuration;
    }
}
