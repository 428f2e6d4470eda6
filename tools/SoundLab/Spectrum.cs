using System.Numerics;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Which frequencies a sound has.</summary>
internal static class Spectrum
{
    /// <summary>Frequencies on which <see cref="Of"/> looks, up to 24 kHz.</summary>
    public const int Steps = 2048;

    public const float Hz = (float)Synth.Rate / 2 / Steps;

    /// <summary>Power by frequency, over the whole sound.</summary>
    public static float[] Of(Stereo sound)
    {
        var sum = new float[Steps];
        for (int at = -Steps; at < sound.Length; at += Steps)
        {
            var moment = At(sound, at, 2 * Steps);
            for (int i = 0; i < Steps; i++) sum[i] += moment[i];
        }
        return sum;
    }

    /// <summary>Power by frequency during so many frames from a moment on.</summary>
    public static float[] At(Stereo sound, int at, int size)
    {
        var x = new Complex[size];
        for (int i = 0; i < size; i++)
        {
            if (at + i >= 0 && at + i < sound.Length) x[i] = (sound.Left[at + i] + sound.Right[at + i]) * (.5 - .5 * Math.Cos(Math.Tau * i / size));
        }
        Fourier.Transform(x);
        return [.. x.Take(size / 2).Select(c => (float)(c.Real * c.Real + c.Imaginary * c.Imaginary) / size / size * 16)];
    }

    /// <summary>Loudness in dB of each octave, from 31 Hz to 16 kHz, beside the loudest.</summary>
    public static float[] Octaves(Stereo sound)
    {
        var spectrum = Of(sound);
        var octaves = Enumerable.Range(0, 10).Select(o => 31.25f * MathF.Pow(2, o))
            .Select(middle => spectrum.Where((_, i) => i * Hz >= middle / 1.41f && i * Hz < middle * 1.41f).Sum()).ToArray();
        return [.. octaves.Select(x => 10 * MathF.Log10(x / octaves.Max() + 1e-9f))];
    }

    /// <summary>Loudness in dB of 20 bands as the ear divides them, 100 Hz to 12 kHz, for each twentieth of a second.</summary>
    public static List<float[]> Ear(Stereo sound)
    {
        const int bands = 20, size = 2 * Steps;
        List<float[]> moments = [];
        for (int at = -size / 2; at < sound.Length; at += Synth.Rate / 20)
        {
            var moment = At(sound, at, size);
            var power = new float[bands];
            for (int i = 8; i < 1024; i++)
            {
                int band = (int)(bands * MathF.Log(i * Hz / 100) / MathF.Log(120));
                power[Math.Clamp(band, 0, bands - 1)] += moment[i];
            }
            moments.Add([.. power.Select(x => 10 * MathF.Log10(x + 1e-12f))]);
        }
        return moments;
    }
}
