using System.Numerics;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Measurements for judging a sound without listening to it.</summary>
internal static class SoundMeasurements
{
    /// <summary>
    /// Returns how clearly a musician can be heard in a tune, from 0 to 1. This is the fraction of the musician's notes that are the
    /// loudest sound between 250 and 2000 Hz when they start. Notes shorter than 0.45 beats are ignored.
    /// </summary>
    public static float GetAudibility(StereoSound sound, Tune tune, string player)
    {
        const int size = 8192;
        const int firstBin = 250 * size / Synth.SampleRate;
        const int lastBin = 2000 * size / Synth.SampleRate;
        const float delay = .04f;                           // seconds from the start of a note to the measurement

        var notes = tune.Notes[player].Where(n => n.Length >= .45f).ToArray();
        return notes.Count(n =>
        {
            var spectrum = Spectrum.GetPower(sound, (int)((tune.GetSeconds(n.Beat) + delay) * Synth.SampleRate), size);
            int peakBin = Enumerable.Range(firstBin, lastBin - firstBin).MaxBy(i => spectrum[i]);
            return Enumerable.Range(1, 3).Any(overtone => Math.Abs(peakBin - overtone * n.Pitch.Hz * size / Synth.SampleRate) <= 2 + peakBin / 40);
        }) / (float)notes.Length;
    }

    /// <summary>
    /// Returns how sharply the waveform bends where a loop restarts, relative to the sharpest bends elsewhere. Values up to 1 are
    /// inaudible.
    /// </summary>
    public static float GetSeamSharpness(StereoSound sound)
    {
        const int samples = 20000;
        int n = sound.Length;
        var bends = Enumerable.Range(0, samples).Select(k => GetBend((int)((long)k * n / samples))).Order().ToArray();
        return Math.Max(GetBend(n - 2), GetBend(n - 1)) / (bends[samples * 99 / 100] + 1e-6f);

        float GetBend(int i) => Math.Abs(sound.Left[i % n] - 2 * sound.Left[(i + 1) % n] + sound.Left[(i + 2) % n]);
    }

    /// <summary>
    /// Returns how far a sound is out of tune, in cents. Positive values mean that it is too high. The first 0.1 seconds are ignored.
    /// </summary>
    /// <param name="sound">Sound of a single note.</param>
    /// <param name="hz">Correct pitch of the note, in Hz.</param>
    public static float GetDetuning(StereoSound sound, float hz)
    {
        const int size = 32768;
        const int windowLength = 32000;
        const int firstFrame = Synth.SampleRate / 10;

        var signal = new Complex[size];
        for (int i = 0; i < windowLength && i + firstFrame < sound.Length; i++)
            signal[i] = sound.Left[i + firstFrame] * (.5 - .5 * Math.Cos(Math.Tau * i / windowLength));
        FourierTransform.Transform(signal);

        int firstBin = (int)(hz * .94 * size / Synth.SampleRate);
        int binCount = (int)(hz * .12 * size / Synth.SampleRate) + 2;
        int peakBin = Enumerable.Range(firstBin, binCount).MaxBy(i => signal[i].Magnitude);

        // Fit a parabola to the strongest frequency and its neighbours, to find the exact peak.
        double levelBelow = Math.Log(signal[peakBin - 1].Magnitude + 1e-12);
        double peakLevel = Math.Log(signal[peakBin].Magnitude + 1e-12);
        double levelAbove = Math.Log(signal[peakBin + 1].Magnitude + 1e-12);
        double exactBin = peakBin + .5 * (levelBelow - levelAbove) / (levelBelow - 2 * peakLevel + levelAbove);
        return (float)(1200 * Math.Log2(exactBin * Synth.SampleRate / size / hz));
    }
}
