namespace Kelthorn.Sound.Synthesis;

/// <summary>Brings finished sounds to their target loudness. No peak exceeds -1 dB.</summary>
internal static class Mastering
{
    /// <summary>Maximum amplitude: -1 dB.</summary>
    private const float Ceiling = .89f;

    /// <summary>
    /// Brings an effect to a target loudness, measured in its loudest tenth of a second. Compresses peaks, which gives impacts more punch.
    /// </summary>
    public static void SetEffect(Stereo sound, float lufs)
    {
        const float maxGain = 12;                           // dB per pass

        for (int pass = 0; pass < 3; pass++)                 // the compression reduces the loudness, so measure again
        {
            sound.Scale(Loudness.Amplitude(Math.Min(lufs - Loudness.Loudest(sound), maxGain)));
            Bend(sound.Left);
            Bend(sound.Right);
        }
    }

    /// <summary>
    /// Brings music to a target loudness, measured over the whole piece. Loud passages are brought halfway down to the average, so that
    /// they don't cover effects. Loops stay seamless.
    /// </summary>
    public static void SetMusic(Stereo sound, float lufs)
    {
        const float interval = .02f;                        // seconds

        float whole = Loudness.Whole(sound);
        var gain = Loudness.Blocks(sound, .04f, interval)
            .Select(p => Loudness.Amplitude(Math.Max(0, Loudness.Lufs(p) - whole) * -.5f))
            .ToArray();
        Turn(sound, (int)(interval * Synth.Rate), Smooth(gain, 3));

        sound.Scale(Loudness.Amplitude(lufs - Loudness.Whole(sound)));
        Limit(sound);
    }

    /// <summary>Compresses peaks smoothly, so that none exceeds the ceiling.</summary>
    private static void Bend(Span<float> channel)
    {
        const float threshold = .45f;
        const float range = Ceiling - threshold;
        foreach (ref float x in channel)
        {
            float excess = Math.Abs(x) - threshold;
            if (excess > 0) x = MathF.Sign(x) * (threshold + range * MathF.Tanh(excess / range));
        }
    }

    /// <summary>Turns the volume down around each peak that exceeds the ceiling.</summary>
    private static void Limit(Stereo sound)
    {
        const int blockLength = 96;                         // 2 ms

        var gain = new float[(sound.Length + blockLength - 1) / blockLength];
        for (int b = 0; b < gain.Length; b++)
        {
            float peak = Ceiling;
            for (int i = b * blockLength; i < Math.Min(sound.Length, (b + 1) * blockLength); i++)
            {
                peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
            }
            gain[b] = Ceiling / peak;
        }

        if (gain.Any(g => g < 1)) Turn(sound, blockLength, Smooth(gain, 4));
    }

    /// <summary>
    /// Smooths a series of gains without raising any of them. Takes the minimum of each gain's neighbours, then averages these minimums.
    /// </summary>
    private static float[] Smooth(float[] gain, int reach)
    {
        var low = Neighbours(gain, reach + 1, near => near.Min());
        return Neighbours(low, reach, near => near.Average());
    }

    /// <summary>
    /// Replaces each value with a combination of its neighbours. The last value is a neighbour of the first, because music loops.
    /// </summary>
    /// <param name="values">The original values, which aren't changed.</param>
    /// <param name="reach">Number of neighbours on each side.</param>
    /// <param name="choose">Combines a value and its neighbours into the new value.</param>
    private static float[] Neighbours(float[] values, int reach, Func<float[], float> choose)
    {
        var near = new float[2 * reach + 1];
        var result = new float[values.Length];
        for (int i = 0; i < values.Length; i++)
        {
            for (int k = 0; k < near.Length; k++) near[k] = values[((i + k - reach) % values.Length + values.Length) % values.Length];
            result[i] = choose(near);
        }
        return result;
    }

    /// <summary>Changes the volume of a sound over time. The volume changes gradually from one gain to the next.</summary>
    /// <param name="sound">The sound to change.</param>
    /// <param name="apart">Number of frames between two gains.</param>
    /// <param name="gain">Volume factors.</param>
    private static void Turn(Stereo sound, int apart, float[] gain)
    {
        Span<float> left = sound.Left, right = sound.Right;
        for (int i = 0; i < left.Length; i++)
        {
            int b = Math.Min(i / apart, gain.Length - 1);
            float g = gain[b] + (gain[(b + 1) % gain.Length] - gain[b]) * (i % apart) / apart;
            left[i] *= g;
            right[i] *= g;
        }
    }
}
