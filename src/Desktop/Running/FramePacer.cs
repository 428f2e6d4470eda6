using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Keeps frames apart evenly. A screen that sets the pace itself is not held up by it.</summary>
internal sealed class FramePacer
{
    private const ulong Second = 1_000_000_000;
    private ulong next;

    public void Wait(int framesPerSecond)
    {
        ulong now = SDL_GetTicksNS(), length = Second / (ulong)Math.Clamp(framesPerSecond, 1, 1000);
        // The precise delay of the library keeps a processor busy for the last millisecond; this one is late by a tenth.
        if (next > now) SDL_DelayNS(next - now);
        // Time that was lost is lost: frames in a rush would be seen.
        next = Math.Max(next, now) + length;
    }
}
