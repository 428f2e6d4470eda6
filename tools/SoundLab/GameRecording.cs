using System.Numerics;
using System.Runtime.InteropServices;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Audio recording of the running game. Can locate individual sounds, even while others are playing.</summary>
internal sealed class GameRecording
{
    /// <summary>Length of the section that <see cref="Find"/> searches, in audio frames. Must be a power of two.</summary>
    public const int WindowLength = 1 << 16;

    /// <summary>
    /// Maximum number of starting positions that a single <see cref="Find"/> call can compare. Positions are one audio frame apart.
    /// </summary>
    public const int SearchRange = WindowLength / 2;

    /// <summary>Length of the fade at each end of a section, in audio frames.</summary>
    private const int FadeLength = 2048;

    /// <summary>Number of neighbouring frequency bins on each side to include when smoothing the power spectrum.</summary>
    private const int SmoothingRadius = 60;

    /// <summary>Shortest silence that counts as a gap, in audio frames.</summary>
    private const int MinGapLength = Synth.SampleRate / 1000;

    /// <summary>
    /// Minimum level of the final sample before a gap. Silence after a quieter sample is normal and doesn't count as a gap.
    /// </summary>
    private const float MinLevelBeforeGap = .002f;

    /// <summary>Mono samples of the recording without its gaps. Each one is the sum of both channels.</summary>
    private readonly float[] monoSamples;

    /// <summary>Loads a recording and removes its gaps.</summary>
    /// <param name="file">Path of a file with raw samples: 32-bit floating point, stereo, 48 kHz.</param>
    public GameRecording(string file)
    {
        var samples = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file));
        monoSamples = new float[samples.Length / 2];
        for (int i = 0; i < samples.Length / 2; Length++)
        {
            int end = i;
            if (Length > 0 && Math.Abs(monoSamples[Length - 1]) > MinLevelBeforeGap)
            {
                while (end < samples.Length / 2 && samples[2 * end] == 0 && samples[2 * end + 1] == 0) end++;
            }

            if (end - i >= MinGapLength)
            {
                Gaps.Add((Length, end - i));
                i = end;
            }

            if (i < samples.Length / 2)
            {
                monoSamples[Length] = samples[2 * i] + samples[2 * i + 1];
                i++;
            }
        }
    }

    /// <summary>
    /// Gaps in which the sound device received no data: complete silence that starts abruptly. Position and length are in audio frames.
    /// Earlier gaps don't count towards the position.
    /// </summary>
    public List<(int At, int Length)> Gaps { get; } = [];

    /// <summary>Length of the recording without its gaps, in audio frames.</summary>
    public int Length { get; private set; }

    /// <summary>
    /// Returns the most likely starting position of a sound, in audio frames, and how clearly it stands out from all others. A clarity of
    /// 14 or more can't be a coincidence.
    /// </summary>
    /// <param name="sound">Samples of the sound, as the sum of both channels.</param>
    /// <param name="from">First possible starting position, in audio frames.</param>
    /// <param name="range">Number of possible starting positions. Must not exceed <see cref="SearchRange"/>.</param>
    public (int Frame, float Clarity) Find(ReadOnlySpan<float> sound, int from, int range = SearchRange)
    {
        Complex[] section = new Complex[WindowLength];
        Complex[] target = new Complex[WindowLength];
        for (int i = 0; i < WindowLength; i++)
        {
            section[i] = from + i >= 0 && from + i < Length ? monoSamples[from + i] * GetFadeGain(i) * GetFadeGain(WindowLength - 1 - i) : 0;
        }
        int length = Math.Min(sound.Length, WindowLength - SearchRange);
        for (int i = 0; i < length; i++) target[i] = sound[i] * GetFadeGain(length - 1 - i);

        // Transforming the product again returns to the time domain, but in reverse order: position i is at index -i.
        FourierTransform.Transform(section);
        FourierTransform.Transform(target);
        Correlate(section, target);
        FourierTransform.Transform(section);

        int best = Enumerable.Range(0, range).MaxBy(i => section[-i & (WindowLength - 1)].Real);
        double average = Math.Sqrt(Enumerable.Range(0, SearchRange)
            .Average(i => section[-i & (WindowLength - 1)].Real * section[-i & (WindowLength - 1)].Real));
        return (from + best, average == 0 ? 0 : (float)(section[-best & (WindowLength - 1)].Real / average));
    }

    /// <summary>Returns the volume of a sound in the recording. 1 is the sound's original volume.</summary>
    /// <param name="sound">Samples of the sound, as the sum of both channels.</param>
    /// <param name="at">Starting position of the sound in the recording, in audio frames.</param>
    public float GetVolume(ReadOnlySpan<float> sound, int at)
    {
        double common = 0;
        double own = 1e-9;
        for (int i = 1; i < sound.Length && at + i < Length; i++)
        {
            // Compare the differences between samples. This suppresses low notes, which occur in most sounds.
            float x = monoSamples[at + i] - monoSamples[at + i - 1];
            float y = sound[i] - sound[i - 1];
            common += x * y;
            own += y * y;
        }
        return (float)(common / own);
    }

    /// <summary>
    /// Returns the fade gain for a sample near either end of a section. Without fades, the abrupt ends would look like a match.
    /// </summary>
    /// <param name="fromEdge">Distance of the sample from that end, in audio frames.</param>
    private static float GetFadeGain(int fromEdge) => Math.Min(1, (fromEdge + 1f) / FadeLength);

    /// <summary>
    /// Cross-correlates the spectra of a section and the target sound, and stores the result in the section. Frequencies that are loud in
    /// the section count less.
    /// </summary>
    private static void Correlate(Complex[] section, Complex[] target)
    {
        double[] sums = new double[WindowLength + 1];
        for (int i = 0; i < WindowLength; i++) sums[i + 1] = sums[i] + section[i].Magnitude * section[i].Magnitude;
        for (int i = 0; i < WindowLength; i++)
        {
            int first = Math.Max(0, i - SmoothingRadius);
            int last = Math.Min(WindowLength, i + SmoothingRadius + 1);
            section[i] *= Complex.Conjugate(target[i]) / ((sums[last] - sums[first]) / (last - first) + 1e-6);
        }
    }
}
