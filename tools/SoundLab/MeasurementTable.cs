using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Formats sound measurements as a table.</summary>
internal static class MeasurementTable
{
    /// <summary>Column headings of the table.</summary>
    public const string Header =
        "name                          length      peak  loudest .1s     attack  centroid  side  % of power in 20-80-250-800-2500-6000-20000 Hz";

    /// <summary>Boundaries of the frequency bands, in Hz.</summary>
    private static readonly float[] bandLimits = [20, 80, 250, 800, 2500, 6000, 20000];

    /// <summary>Measures a sound and returns a line for the table.</summary>
    public static string FormatLine(string name, StereoSound sound)
    {
        var spectrum = Spectrum.GetTotalPower(sound);
        float total = spectrum.Sum();
        float centroid = spectrum.Select((power, i) => power * i * Spectrum.HzPerBin).Sum() / total;
        var shares = bandLimits.Zip(
            bandLimits.Skip(1),
            (low, high) => spectrum.Where((_, i) => i * Spectrum.HzPerBin >= low && i * Spectrum.HzPerBin < high).Sum() / total);
        return $"{name,-29}{sound.Seconds,5:0.00} s  {20 * MathF.Log10(GetPeak(sound) + 1e-9f),5:0.0} dB  {Loudness.GetMax(sound),6:0.0} LUFS  "
            + $"{GetAttackTime(sound),6:0} ms  {centroid,5:0} Hz  {GetWidth(sound):0.00}  {string.Join(" ", shares.Select(x => $"{x * 100,3:0}"))}";
    }

    /// <summary>Returns the peak level of a sound. 1 is the loudest level that a WAV file can store.</summary>
    private static float GetPeak(StereoSound sound)
    {
        float peak = 0;
        for (int i = 0; i < sound.Length; i++) peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
        return peak;
    }

    /// <summary>Returns the stereo width of a sound. 0 is mono, and 0.5 means that the two channels are uncorrelated.</summary>
    private static double GetWidth(StereoSound sound)
    {
        double middle = 0;
        double side = 0;
        for (int i = 0; i < sound.Length; i++)
        {
            float sum = sound.Left[i] + sound.Right[i];
            float difference = sound.Left[i] - sound.Right[i];
            middle += sum * sum;
            side += difference * difference;
        }
        return side / (middle + side + 1e-9);
    }

    /// <summary>
    /// Returns the attack time of a sound, in milliseconds: how long it takes to rise from 30 dB to 3 dB below its peak power.
    /// </summary>
    private static int GetAttackTime(StereoSound sound)
    {
        const int size = Synth.SampleRate / 1000;
        var power = new double[sound.Length / size + 1];
        for (int i = 0; i < sound.Length; i++) power[i / size] += sound.Left[i] * sound.Left[i] + sound.Right[i] * sound.Right[i];
        return Array.FindIndex(power, p => p >= power.Max() / 2) - Array.FindIndex(power, p => p >= power.Max() / 1000);
    }
}
