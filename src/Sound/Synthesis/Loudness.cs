namespace Kelthorn.Sound.Synthesis;

/// <summary>How loud people hear a sound (ITU-R BS.1770, in LUFS).</summary>
internal static class Loudness
{
    private const float Silence = -70;

    /// <summary>Loudness of the whole, without its pauses.</summary>
    public static float Whole(Stereo sound)
    {
        var blocks = Blocks(sound, .4f, .1f).Where(p => p > Power(Silence)).ToList();
        if (blocks.Count == 0) return Silence;
        float gate = blocks.Average() * .1f;
        return Lufs(blocks.Where(p => p > gate).Average());
    }

    /// <summary>Loudness of the loudest tenth of a second.</summary>
    public static float Loudest(Stereo sound) => Lufs(Blocks(sound, .1f, .02f).Max());

    /// <summary>Loudness of the parts of a sound, each of some seconds, as power. A part is a whole number of steps long.</summary>
    public static List<float> Blocks(Stereo sound, float seconds, float every)
    {
        int step = (int)(every * Synth.Rate), steps = (int)MathF.Round(seconds / every);
        var power = new double[Math.Max(steps, sound.Length / step)];
        AddPower(sound.Left, step, power);
        AddPower(sound.Right, step, power);
        List<float> blocks = [];
        for (int i = 0; i + steps <= power.Length; i++)
        {
            double sum = 0;
            foreach (double p in power.AsSpan(i, steps)) sum += p;
            blocks.Add((float)(sum / (steps * step)));
        }
        return blocks;
    }

    public static float Lufs(float power) => -.691f + 10 * MathF.Log10(power + 1e-12f);

    public static float Amplitude(float decibels) => MathF.Pow(10, decibels / 20);

    private static float Power(float lufs) => MathF.Pow(10, (lufs + .691f) / 10);

    private static void AddPower(ReadOnlySpan<float> channel, int step, double[] power)
    {
        double a1 = 0, a2 = 0, b1 = 0, b2 = 0;
        for (int i = 0; i < channel.Length && i / step < power.Length; i++)
        {
            double a = channel[i] + 1.69065929318241 * a1 - .73248077421585 * a2;            // the head lifts the highs
            double x = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
            (a2, a1) = (a1, a);
            double b = x + 1.99004745483398 * b1 - .99007225036621 * b2;                     // the ear loses the lows
            double y = b - 2 * b1 + b2;
            (b2, b1) = (b1, b);
            power[i / step] += y * y;
        }
    }
}
