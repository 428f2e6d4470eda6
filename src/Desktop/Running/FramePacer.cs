using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Limits the frame rate and spaces frames evenly. Adds no delay if vertical sync already slows the game down enough.</summary>
internal sealed class FramePacer
{
    private const ulong Second = 1_000_000_000;
    private ulong next;

    /// <summary>Waits until the next frame is due.</summary>
    public void Wait(int framesPerSecond)
    {
        ulong now = SDL_GetTicksNS();
        ulong length = Second / (ulong)Math.Clamp(framesPerSecond, 1, 1000);

        // SDL's precise delay would keep a processor core busy for the last millisecond. This one is only about 0.1 ms late.
        if (next > now) SDL_DelayNS(next - now);
        // Don't make up for lost time, because a burst of quick frames would be visible.
        next = Math.Max(next, now) + length;
    }
}
