using System.Numerics;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Measurements that replace listening to a sound.</summary>
internal static class Ears
{
    /// <summary>
    /// Returns how clearly a musician can be heard in a tune, from 0 to 1. This is the fraction of their notes that are the loudest sound
    /// between 250 and 2000 Hz when they start. Notes shorter than 0.45 beats are ignored.
    /// </summary>
    public static float Follow(Stereo sound, Tune tune, string player)
    {
        const int size = 8192;
        const int first = 250 * size / Synth.Rate;
        const int last = 2000 * size / Synth.Rate;
        const float delay = .04f;                           // seconds from the start of a note to the measurement

        var notes = tune.Notes[player].Where(n => n.Length >= .45f).ToArray();
        return notes.Count(n =>
        {
            var moment = Spectrum.At(sound, (int)((tune.Seconds(n.Beat) + delay) * Synth.Rate), size);
            int top = Enumerable.Range(first, last - first).MaxBy(i => moment[i]);
            return Enumerable.Range(1, 3).Any(overtone => Math.Abs(top - overtone * n.Pitch.Hz * size / Synth.Rate) <= 2 + top / 40);
        }) / (float)notes.Length;
    }

    /// <summary>
    /// Returns how sharply the waveform bends at the seam of a loop, relative to the sharpest bends elsewhere. Values up to 1 can't be heard.
    /// </summary>
    public static float Seam(Stereo sound)
    {
        const int samples = 20000;
        int n = sound.Length;
        var corners = Enumerable.Range(0, samples).Select(k => Corner((int)((long)k * n / samples))).Order().ToArray();
        return Math.Max(Corner(n - 2), Corner(n - 1)) / (corners[samples * 99 / 100] + 1e-6f);

        float Corner(int i) => Math.Abs(sound.Left[i % n] - 2 * sound.Left[(i + 1) % n] + sound.Left[(i + 2) % n]);
    }

    /// <summary>
    /// Returns how far a sound is out of tune, in cents. Positive values are too high. The first 0.1 seconds are ignored.
    /// </summary>
    /// <param name="sound">Sound of a single note.</param>
    /// <param name="hz">Correct pitch of the note, in Hz.</param>
    public static float Cents(Stereo sound, float hz)
    {
        const int size = 32768;
        const int heard = 32000;
        const int from = Synth.Rate / 10;

        var x = new Complex[size];
        for (int i = 0; i < heard && i + from < sound.Length; i++) x[i] = sound.Left[i + from] * (.5 - .5 * Math.Cos(Math.Tau * i / heard));
        Fourier.Transform(x);

        int top = Enumerable.Range((int)(hz * .94 * size / Synth.Rate), (int)(hz * .12 * size / Synth.Rate) + 2).MaxBy(i => x[i].Magnitude);

        // Fit a parabola to the strongest frequency and its neighbours, to find the exact peak.
        double before = Math.Log(x[top - 1].Magnitude + 1e-12);
        double at = Math.Log(x[top].Magnitude + 1e-12);
        double after = Math.Log(x[top + 1].Magnitude + 1e-12);
        double exact = top + .5 * (before - after) / (before - 2 * at + after);
        return (float)(1200 * Math.Log2(exact * Synth.Rate / size / hz));
    }
}
