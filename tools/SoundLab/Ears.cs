using System.Numerics;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Answers to single questions that one would otherwise listen for.</summary>
internal static class Ears
{
    /// <summary>Share of a player's notes that are the loudest thing above 250 Hz while they last: can one follow the tune?</summary>
    public static float Follow(Stereo sound, Tune tune, string player)
    {
        const int size = 8192, first = 250 * size / Synth.Rate, last = 2000 * size / Synth.Rate;
        var notes = tune.Notes[player].Where(n => n.Length >= .45f).ToArray();
        return notes.Count(n =>
        {
            var moment = Spectrum.At(sound, (int)((tune.Seconds(n.Beat) + .04f) * Synth.Rate), size);
            int top = Enumerable.Range(first, last - first).MaxBy(i => moment[i]);
            return Enumerable.Range(1, 3).Any(overtone => Math.Abs(top - overtone * n.Pitch.Hz * size / Synth.Rate) <= 2 + top / 40);
        }) / (float)notes.Length;
    }

    /// <summary>How sharp the corner at the seam of a loop is beside the sharpest 1 % of all corners; 1 and less can't be heard.</summary>
    public static float Seam(Stereo sound)
    {
        const int samples = 20000;
        int n = sound.Length;
        float Corner(int i) => Math.Abs(sound.Left[i % n] - 2 * sound.Left[(i + 1) % n] + sound.Left[(i + 2) % n]);
        var corners = Enumerable.Range(0, samples).Select(k => Corner((int)((long)k * n / samples))).Order().ToArray();
        return Math.Max(Corner(n - 2), Corner(n - 1)) / (corners[samples * 99 / 100] + 1e-6f);
    }

    /// <summary>Cents between a pitch and the strongest sound near it, from .1 s on.</summary>
    public static float Cents(Stereo sound, float hz)
    {
        const int size = 32768, heard = 32000, from = Synth.Rate / 10;
        var x = new Complex[size];
        for (int i = 0; i < heard && i + from < sound.Length; i++) x[i] = sound.Left[i + from] * (.5 - .5 * Math.Cos(Math.Tau * i / heard));
        Fourier.Transform(x);
        int top = Enumerable.Range((int)(hz * .94 * size / Synth.Rate), (int)(hz * .12 * size / Synth.Rate) + 2).MaxBy(i => x[i].Magnitude);
        double before = Math.Log(x[top - 1].Magnitude + 1e-12), at = Math.Log(x[top].Magnitude + 1e-12), after = Math.Log(x[top + 1].Magnitude + 1e-12);
        double exact = top + .5 * (before - after) / (before - 2 * at + after);
        return (float)(1200 * Math.Log2(exact * Synth.Rate / size / hz));
    }
}
