using System.Numerics;
using System.Runtime.InteropServices;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>A recording of the running game. Single sounds can be found in it, even while others are playing.</summary>
internal sealed class Recorded
{
    /// <summary>Length of the section that <see cref="Find"/> searches, in audio frames. Must be a power of two.</summary>
    public const int Window = 1 << 16;

    /// <summary>Maximum number of possible starting positions that <see cref="Find"/> can compare at once, in audio frames.</summary>
    public const int Range = Window / 2;

    /// <summary>Length of the fades at the ends of a section, in audio frames.</summary>
    private const int Edge = 2048;

    /// <summary>Number of neighbours on each side over which the power of a frequency is averaged.</summary>
    private const int Smooth = 60;

    /// <summary>Shortest silence that counts as a gap, in audio frames.</summary>
    private const int LeastHole = Synth.Rate / 1000;

    /// <summary>Minimum level of the last sample before a gap. After a quieter sample, silence is normal.</summary>
    private const float Abrupt = .002f;

    /// <summary>Samples of the recording without its gaps, as the sum of both channels.</summary>
    private readonly float[] both;

    /// <param name="file">Path of a file with raw samples: 32-bit floating point, stereo, 48 kHz.</param>
    public Recorded(string file)
    {
        var samples = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file));
        both = new float[samples.Length / 2];
        for (int i = 0; i < samples.Length / 2; Length++)
        {
            int end = i;
            if (Length > 0 && Math.Abs(both[Length - 1]) > Abrupt)
            {
                while (end < samples.Length / 2 && samples[2 * end] == 0 && samples[2 * end + 1] == 0) end++;
            }

            if (end - i >= LeastHole)
            {
                Holes.Add((Length, end - i));
                i = end;
            }

            if (i < samples.Length / 2)
            {
                both[Length] = samples[2 * i] + samples[2 * i + 1];
                i++;
            }
        }
    }

    /// <summary>
    /// Gaps in which the sound device received no data: complete silence that starts abruptly. Position and length are in audio frames.
    /// Earlier gaps don't count towards the position.
    /// </summary>
    public List<(int At, int Length)> Holes { get; } = [];

    /// <summary>Length of the recording without its gaps, in audio frames.</summary>
    public int Length { get; private set; }

    /// <summary>
    /// Finds where a sound most likely starts, and measures how clearly this position stands out from all others. A clarity of 14 or more
    /// can't be a coincidence.
    /// </summary>
    /// <param name="sound">Samples of the sound, as the sum of both channels.</param>
    /// <param name="from">First possible starting position, in audio frames.</param>
    /// <param name="range">Number of possible starting positions. Must not exceed <see cref="Range"/>.</param>
    public (int Frame, float Clarity) Find(ReadOnlySpan<float> sound, int from, int range = Range)
    {
        Complex[] here = new Complex[Window];
        Complex[] sought = new Complex[Window];
        for (int i = 0; i < Window; i++)
        {
            here[i] = from + i >= 0 && from + i < Length ? both[from + i] * Fade(i) * Fade(Window - 1 - i) : 0;
        }
        int length = Math.Min(sound.Length, Window - Range);
        for (int i = 0; i < length; i++) sought[i] = sound[i] * Fade(length - 1 - i);

        // The second transform of the recording restores its original order, but backwards: position i is at index -i.
        Fourier.Transform(here);
        Fourier.Transform(sought);
        Match(here, sought);
        Fourier.Transform(here);

        int best = Enumerable.Range(0, range).MaxBy(i => here[-i & (Window - 1)].Real);
        double all = Math.Sqrt(Enumerable.Range(0, Range).Average(i => here[-i & (Window - 1)].Real * here[-i & (Window - 1)].Real));
        return (from + best, all == 0 ? 0 : (float)(here[-best & (Window - 1)].Real / all));
    }

    /// <summary>Returns the volume of a sound in the recording. 1 is the sound's original volume.</summary>
    /// <param name="sound">Samples of the sound, as the sum of both channels.</param>
    /// <param name="at">Starting position of the sound in the recording, in audio frames.</param>
    public float Measure(ReadOnlySpan<float> sound, int at)
    {
        double common = 0;
        double own = 1e-9;
        for (int i = 1; i < sound.Length && at + i < Length; i++)
        {
            // Compare the differences between samples. This suppresses low notes, which occur in most sounds.
            float x = both[at + i] - both[at + i - 1];
            float y = sound[i] - sound[i - 1];
            common += x * y;
            own += y * y;
        }
        return (float)(common / own);
    }

    /// <summary>
    /// Returns the gain for a sample near the end of a section. Without fades, the abrupt ends of two sections would match.
    /// </summary>
    /// <param name="fromEdge">Distance of the sample from the end, in audio frames.</param>
    private static float Fade(int fromEdge) => Math.Min(1, (fromEdge + 1f) / Edge);

    /// <summary>
    /// Multiplies the spectrum of the recording by that of the sound, which shows where they match. Frequencies that are always loud count
    /// less.
    /// </summary>
    private static void Match(Complex[] here, Complex[] sought)
    {
        double[] sums = new double[Window + 1];
        for (int i = 0; i < Window; i++) sums[i + 1] = sums[i] + here[i].Magnitude * here[i].Magnitude;
        for (int i = 0; i < Window; i++)
        {
            int first = Math.Max(0, i - Smooth);
            int last = Math.Min(Window, i + Smooth + 1);
            here[i] *= Complex.Conjugate(sought[i]) / ((sums[last] - sums[first]) / (last - first) + 1e-6);
        }
    }
}
