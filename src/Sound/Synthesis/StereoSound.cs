using System.Numerics;
using System.Runtime.InteropServices;

namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// A stereo sample buffer that grows as sounds are mixed in. Dispose of it after use, because its memory is unmanaged: music takes 100 MB
/// during synthesis, and the garbage collector would hold on to that for a long time.
/// </summary>
internal sealed unsafe class StereoSound : IDisposable
{
    private float* left, right;
    private int capacity;                                   // audio frames per channel

    /// <param name="length">Initial length in audio frames, filled with silence.</param>
    /// <param name="spareFrames">Extra capacity in audio frames. The sound can grow by this much without being copied.</param>
    public StereoSound(int length = 0, int spareFrames = 0)
    {
        Grow(length + spareFrames);
        Length = length;
    }

    /// <summary>Length in audio frames.</summary>
    public int Length { get; private set; }

    public Span<float> Left => new(left, Length);

    public Span<float> Right => new(right, Length);

    public float Seconds => (float)Length / Synth.SampleRate;

    /// <summary>Extends the sound to at least the given number of audio frames.</summary>
    public void EnsureLength(int length)
    {
        if (length > capacity) Grow(Math.Max(length, capacity * 3 / 2));
        Length = Math.Max(Length, length);
    }

    /// <summary>Empties the sound, but keeps its memory for reuse.</summary>
    public void Clear()
    {
        Left.Clear();
        Right.Clear();
        Length = 0;
    }

    /// <summary>Mixes another sound into this one.</summary>
    /// <param name="other">The sound to add.</param>
    /// <param name="startFrame">Audio frame at which the other sound starts.</param>
    /// <param name="leftGain">Volume factor of the left channel.</param>
    /// <param name="rightGain">Volume factor of the right channel.</param>
    public void Add(StereoSound other, int startFrame = 0, float leftGain = 1, float rightGain = 1)
    {
        EnsureLength(startFrame + other.Length);
        Add(other.Left, Left[startFrame..], leftGain);
        Add(other.Right, Right[startFrame..], rightGain);
    }

    public void Scale(float gain)
    {
        foreach (ref float x in Left) x *= gain;
        foreach (ref float x in Right) x *= gain;
    }

    /// <summary>Removes frequencies below 20 Hz. They can't be heard, but would raise the peaks.</summary>
    public void RemoveSubsonics()
    {
        RemoveSubsonics(Left);
        RemoveSubsonics(Right);
    }

    /// <summary>Removes silence at the end, then fades out the last 5 ms.</summary>
    public void Trim()
    {
        const float silence = .0003f;
        const int maxFadeLength = 240;                      // 5 ms

        int end = Length;
        while (end > 1 && Math.Abs(left[end - 1]) < silence && Math.Abs(right[end - 1]) < silence) end--;
        Left[end..].Clear();
        Right[end..].Clear();
        Length = end;

        int fadeLength = Math.Min(maxFadeLength, end);
        for (int i = 0; i < fadeLength; i++)
        {
            float gain = (i + .5f) / fadeLength;
            left[end - 1 - i] *= gain;
            right[end - 1 - i] *= gain;
        }
    }

    /// <summary>
    /// Turns the sound into a seamless loop of the given length in audio frames. Everything beyond that length is mixed into the beginning.
    /// </summary>
    public void MakeLoop(int length)
    {
        EnsureLength(length);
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
        capacity = Length = 0;
    }

    private void Grow(int size)
    {
        left = Reallocate(left, size);
        right = Reallocate(right, size);
        capacity = size;
    }

    /// <summary>Moves a channel to a larger block of memory. The new frames are silent.</summary>
    private float* Reallocate(float* channel, int size)
    {
        var copy = (float*)NativeMemory.AllocZeroed((nuint)size, sizeof(float));
        new Span<float>(channel, capacity).CopyTo(new(copy, size));
        NativeMemory.Free(channel);
        return copy;
    }

    private static void Add(ReadOnlySpan<float> from, Span<float> to, float gain)
    {
        to = to[..from.Length];
        var wideFrom = MemoryMarshal.Cast<float, Vector<float>>(from); // several samples per instruction
        var wideTo = MemoryMarshal.Cast<float, Vector<float>>(to);
        for (int i = 0; i < wideTo.Length; i++) wideTo[i] += wideFrom[i] * gain;
        for (int i = wideTo.Length * Vector<float>.Count; i < to.Length; i++) to[i] += from[i] * gain;
    }

    private static void RemoveSubsonics(Span<float> channel)
    {
        const float smoothing = .0026f;                     // follows frequencies below 20 Hz

        float average = 0;
        foreach (ref float x in channel)
        {
            average += smoothing * (x - average);
            x -= average;
        }
    }
}
