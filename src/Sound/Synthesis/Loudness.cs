namespace Kelthorn.Sound.Synthesis;

/// <summary>Measures the perceived loudness of sounds in LUFS, according to ITU-R BS.1770.</summary>
internal static class Loudness
{
    /// <summary>Loudness below which a sound counts as silence, in LUFS.</summary>
    private const float Silence = -70;

    /// <summary>Returns the average loudness of a sound in LUFS, ignoring pauses and very quiet passages.</summary>
    public static float GetAverage(StereoSound sound)
    {
        var blocks = GetBlockPowers(sound, .4f, .1f).Where(p => p > LufsToPower(Silence)).ToList();
        if (blocks.Count == 0) return Silence;
        float gate = blocks.Average() * .1f;
        return PowerToLufs(blocks.Where(p => p > gate).Average());
    }

    /// <summary>Returns the loudness of a sound's loudest tenth of a second, in LUFS.</summary>
    public static float GetMax(StereoSound sound) => PowerToLufs(GetBlockPowers(sound, .1f, .02f).Max());

    /// <summary>Divides a sound into overlapping blocks and returns the average power of each.</summary>
    /// <param name="sound">The sound to measure.</param>
    /// <param name="blockSeconds">Length of a block in seconds. Rounded to a multiple of <paramref name="interval"/>.</param>
    /// <param name="interval">Time between the starts of consecutive blocks, in seconds.</param>
    public static List<float> GetBlockPowers(StereoSound sound, float blockSeconds, float interval)
    {
        int step = (int)(interval * Synth.SampleRate);
        int stepsPerBlock = (int)MathF.Round(blockSeconds / interval);
        var power = new double[Math.Max(stepsPerBlock, sound.Length / step)];
        AddPower(sound.Left, step, power);
        AddPower(sound.Right, step, power);

        List<float> blocks = [];
        for (int i = 0; i + stepsPerBlock <= power.Length; i++)
        {
            double sum = 0;
            foreach (double p in power.AsSpan(i, stepsPerBlock)) sum += p;
            blocks.Add((float)(sum / (stepsPerBlock * step)));
        }
        return blocks;
    }

    /// <summary>Converts a block's average power to LUFS.</summary>
    public static float PowerToLufs(float power) => -.691f + 10 * MathF.Log10(power + 1e-12f);

    /// <summary>Converts a gain in dB to a volume factor.</summary>
    public static float DecibelsToFactor(float decibels) => MathF.Pow(10, decibels / 20);

    private static float LufsToPower(float lufs) => MathF.Pow(10, (lufs + .691f) / 10);

    /// <summary>
    /// Adds the power of a channel to the given sums. Uses K-weighting, which accounts for how loud each frequency sounds to people.
    /// </summary>
    /// <param name="channel">Samples of the channel.</param>
    /// <param name="step">Number of consecutive samples that go into each sum.</param>
    /// <param name="power">Sums to add to.</param>
    private static void AddPower(ReadOnlySpan<float> channel, int step, double[] power)
    {
        double a1 = 0, a2 = 0, b1 = 0, b2 = 0;
        for (int i = 0; i < channel.Length && i / step < power.Length; i++)
        {
            // The shape of the head amplifies high frequencies.
            double a = channel[i] + 1.69065929318241 * a1 - .73248077421585 * a2;
            double x = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
            (a2, a1) = (a1, a);

            // The ear is less sensitive to low frequencies.
            double b = x + 1.99004745483398 * b1 - .99007225036621 * b2;
            double y = b - 2 * b1 + b2;
            (b2, b1) = (b1, b);

            power[i / step] += y * y;
        }
    }
}
