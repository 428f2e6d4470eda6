using System.Numerics;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Measures how loud the different frequencies of a sound are.</summary>
internal static class Spectrum
{
    /// <summary>Number of frequency bins in the result of <see cref="GetTotalPower"/>, evenly spaced from 0 to 24 kHz.</summary>
    public const int BinCount = 2048;

    /// <summary>Width of a frequency bin in the result of <see cref="GetTotalPower"/>, in Hz.</summary>
    public const float HzPerBin = (float)Synth.SampleRate / 2 / BinCount;

    /// <summary>Returns the power spectrum of a whole sound, with <see cref="BinCount"/> frequency bins.</summary>
    public static float[] GetTotalPower(StereoSound sound)
    {
        var sum = new float[BinCount];
        for (int at = -BinCount; at < sound.Length; at += BinCount)
        {
            var moment = GetPower(sound, at, 2 * BinCount);
            for (int i = 0; i < BinCount; i++) sum[i] += moment[i];
        }
        return sum;
    }

    /// <summary>Returns the power spectrum of a section of a sound. The number of frequency bins is half the section's length.</summary>
    /// <param name="sound">The sound to measure.</param>
    /// <param name="at">First audio frame of the section. Parts outside the sound count as silence.</param>
    /// <param name="size">Length of the section, in audio frames. Must be a power of two.</param>
    public static float[] GetPower(StereoSound sound, int at, int size)
    {
        var x = new Complex[size];
        for (int i = 0; i < size; i++)
        {
            if (at + i < 0 || at + i >= sound.Length) continue;
            double window = .5 - .5 * Math.Cos(Math.Tau * i / size);
            x[i] = (sound.Left[at + i] + sound.Right[at + i]) * window;
        }
        FourierTransform.Transform(x);
        return [.. x.Take(size / 2).Select(c => (float)(c.Real * c.Real + c.Imaginary * c.Imaginary) / size / size * 16)];
    }

    /// <summary>Returns the levels of ten octaves, from 31 Hz to 16 kHz, in decibels relative to the loudest octave.</summary>
    public static float[] GetOctaveLevels(StereoSound sound)
    {
        var spectrum = GetTotalPower(sound);
        var octaves = Enumerable.Range(0, 10)
            .Select(o => 31.25f * MathF.Pow(2, o))
            .Select(middle => spectrum.Where((_, i) => i * HzPerBin >= middle / 1.41f && i * HzPerBin < middle * 1.41f).Sum())
            .ToArray();
        return [.. octaves.Select(x => 10 * MathF.Log10(x / octaves.Max() + 1e-9f))];
    }

    /// <summary>
    /// Returns the levels of 20 frequency bands, in decibels, measured 20 times per second. The bands cover 100 Hz to 12 kHz. Like human
    /// hearing, they are wider at higher frequencies.
    /// </summary>
    public static List<float[]> GetBandLevels(StereoSound sound)
    {
        const int bands = 20;
        const int size = 2 * BinCount;

        List<float[]> moments = [];
        for (int at = -size / 2; at < sound.Length; at += Synth.SampleRate / 20)
        {
            var moment = GetPower(sound, at, size);
            var power = new float[bands];
            for (int i = 8; i < 1024; i++)
            {
                int band = (int)(bands * MathF.Log(i * HzPerBin / 100) / MathF.Log(120));
                power[Math.Clamp(band, 0, bands - 1)] += moment[i];
            }
            moments.Add([.. power.Select(x => 10 * MathF.Log10(x + 1e-12f))]);
        }

        return moments;
    }
}
