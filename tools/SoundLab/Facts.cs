using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>What can be said of a sound without ears: one line, the same for every sound.</summary>
internal static class Facts
{
    public const string Head = "name                         length   highest    loudest tenth   time to top   middle of   side      share (%) of 20-80-250-800-2500-6000-20000 Hz";

    private static readonly float[] bands = [20, 80, 250, 800, 2500, 6000, 20000];

    public static string Line(string name, Stereo sound)
    {
        var spectrum = Spectrum.Of(sound);
        float total = spectrum.Sum(), middle = spectrum.Select((power, i) => power * i * Spectrum.Hz).Sum() / total;
        var shares = bands.Zip(bands.Skip(1), (low, high) => spectrum.Where((_, i) => i * Spectrum.Hz >= low && i * Spectrum.Hz < high).Sum() / total);
        return $"{name,-29}{sound.Seconds,5:0.00} s  {20 * MathF.Log10(Peak(sound) + 1e-9f),5:0.0} dB  {Loudness.Loudest(sound),6:0.0} LUFS  "
            + $"{Attack(sound),6:0} ms  {middle,5:0} Hz  {Width(sound):0.00}  {string.Join(" ", shares.Select(x => $"{x * 100,3:0}"))}";
    }

    private static float Peak(Stereo sound)
    {
        float peak = 0;
        for (int i = 0; i < sound.Length; i++) peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
        return peak;
    }

    /// <summary>Share of the power that differs between left and right.</summary>
    private static double Width(Stereo sound)
    {
        double middle = 0, side = 0;
        for (int i = 0; i < sound.Length; i++)
        {
            float sum = sound.Left[i] + sound.Right[i], difference = sound.Left[i] - sound.Right[i];
            middle += sum * sum;
            side += difference * difference;
        }
        return side / (middle + side + 1e-9);
    }

    /// <summary>Milliseconds from 30 dB below the loudest moment to that moment (less 3 dB).</summary>
    private static int Attack(Stereo sound)
    {
        const int size = Synth.Rate / 1000;
        var power = new double[sound.Length / size + 1];
        for (int i = 0; i < sound.Length; i++) power[i / size] += sound.Left[i] * sound.Left[i] + sound.Right[i] * sound.Right[i];
        return Array.FindIndex(power, p => p >= power.Max() / 2) - Array.FindIndex(power, p => p >= power.Max() / 1000);
    }
}
