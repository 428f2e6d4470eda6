using System.Numerics;
using System.Runtime.InteropServices;

namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Two channels that grow as sounds are added. A piece of music takes 100 MB while it is made, and the collector would keep that room long afterwards: it isn't
/// the collector's, and whoever is done with a sound disposes of it.
/// </summary>
internal sealed unsafe class Stereo : IDisposable
{
    private float* left, right;
    private int room;                                       // frames of each

    /// <param name="length">Frames to begin with, all silent.</param>
    /// <param name="spare">Frames by which it can grow without being copied.</param>
    public Stereo(int length = 0, int spare = 0)
    {
        Grow(length + spare);
        Length = length;
    }

    /// <summary>Frames in use.</summary>
    public int Length { get; private set; }

    public Span<float> Left => new(left, Length);
    public Span<float> Right => new(right, Length);
    public float Seconds => (float)Length / Synth.Rate;

    /// <summary>Makes it at least so long.</summary>
    public void Need(int length)
    {
        if (length > room) Grow(Math.Max(length, room * 3 / 2));
        Length = Math.Max(Length, length);
    }

    /// <summary>Empties it, so that its memory can be used again.</summary>
    public void Clear()
    {
        Left.Clear();
        Right.Clear();
        Length = 0;
    }

    public void Add(Stereo other, int at = 0, float leftGain = 1, float rightGain = 1)
    {
        Need(at + other.Length);
        Add(other.Left, Left[at..], leftGain);
        Add(other.Right, Right[at..], rightGain);
    }

    public void Scale(float gain)
    {
        foreach (ref float x in Left) x *= gain;
        foreach (ref float x in Right) x *= gain;
    }

    /// <summary>Takes away what is too slow to hear (below 20 Hz) and only costs room.</summary>
    public void Center()
    {
        Center(Left);
        Center(Right);
    }

    /// <summary>Forgets the end where nothing is heard any more, and fades the last 5 ms.</summary>
    public void Trim()
    {
        const float silence = .0003f;
        int end = Length;
        while (end > 1 && Math.Abs(left[end - 1]) < silence && Math.Abs(right[end - 1]) < silence) end--;
        Left[end..].Clear();
        Right[end..].Clear();
        Length = end;
        int fade = Math.Min(240, end);
        for (int i = 0; i < fade; i++)
        {
            float gain = (i + .5f) / fade;
            left[end - 1 - i] *= gain;
            right[end - 1 - i] *= gain;
        }
    }

    /// <summary>Adds what rings on after the end to the beginning, so that the sound can go round without a seam.</summary>
    public void Wrap(int length)
    {
        Need(length);
        for (int i = length; i < Length; i++)
        {
            left[i % length] += left[i];
            right[i % length] += right[i];
        }
        Length = length;
    }

    public void Dispose()
    {
        NativeMemory.Free(left);
        NativeMemory.Free(right);
        left = right = null;
        room = Length = 0;
    }

    private void Grow(int size)
    {
        left = Copy(left, size);
        right = Copy(right, size);
        room = size;
    }

    private float* Copy(float* channel, int size)
    {
        var copy = (float*)NativeMemory.AllocZeroed((nuint)size, sizeof(float));
        new Span<float>(channel, room).CopyTo(new(copy, size));
        NativeMemory.Free(channel);
        return copy;
    }

    private static void Add(ReadOnlySpan<float> from, Span<float> to, float gain)
    {
        to = to[..from.Length];
        var wideFrom = MemoryMarshal.Cast<float, Vector<float>>(from);                      // several numbers in one step
        var wideTo = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (int i = 0; i < wideTo.Length; i++) wideTo[i] += wideFrom[i] * gain;
        for (int i = wideTo.Length * Vector<float>.Count; i < to.Length; i++) to[i] += from[i] * gain;
    }

    private static void Center(Span<float> channel)
    {
        float slow = 0;
        foreach (ref float x in channel)
        {
            slow += .0026f * (x - slow);
            x -= slow;
        }
    }
}
