using System.Numerics;
using System.Runtime.InteropServices;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>A recording of the running game, in which single sounds are found among all others.</summary>
internal sealed class Recorded
{
    /// <summary>Frames that are searched at once, and those of them in which a sound may begin.</summary>
    public const int Window = 1 << 16, Range = Window / 2;

    private const int Edge = 2048;
    private const int Smooth = 60;                          // frequencies on each side
    private const int LeastHole = Synth.Rate / 1000;
    private const float Abrupt = .002f;

    private readonly float[] both;                          // left and right together, without the holes

    /// <param name="file">Left and right in turn as 32-bit numbers, 48,000 a second.</param>
    public Recorded(string file)
    {
        var samples = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file));
        both = new float[samples.Length / 2];
        for (int i = 0; i < samples.Length / 2; Length++)
        {
            int end = i;
            if (Length > 0 && Math.Abs(both[Length - 1]) > Abrupt)
                while (end < samples.Length / 2 && samples[2 * end] == 0 && samples[2 * end + 1] == 0) end++;
            if (end - i >= LeastHole) Holes.Add((Length, end - i));
            if (end - i >= LeastHole) i = end;
            if (i < samples.Length / 2) both[Length] = samples[2 * i] + samples[2 * i++ + 1];
        }
    }

    /// <summary>Moments of nothing that begin in the midst of sound, in frames: the device had nothing to play.</summary>
    public List<(int At, int Length)> Holes { get; } = [];

    /// <summary>Frames without the holes.</summary>
    public int Length { get; private set; }

    /// <summary>Where a sound begins, and how far this stands out from all other places; from 14 on it is no chance.</summary>
    /// <param name="from">The first frame at which it may begin.</param>
    /// <param name="range">In how many frames from there it may begin.</param>
    public (int Frame, float Clear) Find(ReadOnlySpan<float> sound, int from, int range = Range)
    {
        Complex[] here = new Complex[Window], sought = new Complex[Window];
        for (int i = 0; i < Window; i++) here[i] = from + i >= 0 && from + i < Length ? both[from + i] * Fade(i) * Fade(Window - 1 - i) : 0;
        int length = Math.Min(sound.Length, Window - Range);
        for (int i = 0; i < length; i++) sought[i] = sound[i] * Fade(length - 1 - i);
        Fourier.Transform(here);
        Fourier.Transform(sought);
        Match(here, sought);
        Fourier.Transform(here);                            // there and back: all is in its place, with time turned round
        int best = Enumerable.Range(0, range).MaxBy(i => here[-i & (Window - 1)].Real);
        double all = Math.Sqrt(Enumerable.Range(0, Range).Average(i => here[-i & (Window - 1)].Real * here[-i & (Window - 1)].Real));
        return (from + best, all == 0 ? 0 : (float)(here[-best & (Window - 1)].Real / all));
    }

    /// <summary>How loud a sound is at a place where it was found; 1 is as it was made.</summary>
    public float Measure(ReadOnlySpan<float> sound, int at)
    {
        double common = 0, own = 1e-9;
        for (int i = 1; i < sound.Length && at + i < Length; i++)
        {
            float x = both[at + i] - both[at + i - 1], y = sound[i] - sound[i - 1];      // low notes are in everything
            common += x * y;
            own += y * y;
        }
        return (float)(common / own);
    }

    /// <summary>Where a piece is cut off, it would match whatever else is cut off.</summary>
    private static float Fade(int fromEdge) => Math.Min(1, (fromEdge + 1f) / Edge);

    /// <summary>What is loud anyway counts less.</summary>
    private static void Match(Complex[] here, Complex[] sought)
    {
        double[] sums = new double[Window + 1];
        for (int i = 0; i < Window; i++) sums[i + 1] = sums[i] + here[i].Magnitude * here[i].Magnitude;
        for (int i = 0; i < Window; i++)
        {
            int first = Math.Max(0, i - Smooth), last = Math.Min(Window, i + Smooth + 1);
            here[i] *= Complex.Conjugate(sought[i]) / ((sums[last] - sums[first]) / (last - first) + 1e-6);
        }
    }
}
