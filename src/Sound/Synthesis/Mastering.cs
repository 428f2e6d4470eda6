namespace Kelthorn.Sound.Synthesis;

/// <summary>Brings finished sounds to their target loudness and keeps their peaks below -1 dB.</summary>
internal static class Mastering
{
    /// <summary>Maximum peak amplitude, equal to -1 dB.</summary>
    private const float Ceiling = .89f;

    /// <summary>
    /// Brings an effect to a target loudness in LUFS, measured over its loudest tenth of a second. Compresses peaks, which gives impacts
    /// more punch.
    /// </summary>
    public static void MasterEffect(StereoSound sound, float targetLoudness)
    {
        const float maxGain = 12;                           // dB per pass

        for (int pass = 0; pass < 3; pass++)                // the compression reduces the loudness, so measure again
        {
            sound.Scale(Loudness.DecibelsToFactor(Math.Min(targetLoudness - Loudness.GetMax(sound), maxGain)));
            SoftClip(sound.Left);
            SoftClip(sound.Right);
        }
    }

    /// <summary>
    /// Brings music to a target loudness in LUFS, measured over the whole piece. Halves the amount by which loud passages exceed the
    /// average, to keep them from drowning out effects. Loops stay seamless.
    /// </summary>
    public static void MasterMusic(StereoSound sound, float targetLoudness)
    {
        const float interval = .02f;                        // seconds

        float whole = Loudness.GetAverage(sound);
        var gains = Loudness.GetBlockPowers(sound, .04f, interval)
            .Select(p => Loudness.DecibelsToFactor(Math.Max(0, Loudness.PowerToLufs(p) - whole) * -.5f))
            .ToArray();
        ApplyGains(sound, (int)(interval * Synth.SampleRate), Smooth(gains, 3));

        sound.Scale(Loudness.DecibelsToFactor(targetLoudness - Loudness.GetAverage(sound)));
        Limit(sound);
    }

    /// <summary>Compresses peaks smoothly to keep them below the ceiling of -1 dB.</summary>
    private static void SoftClip(Span<float> channel)
    {
        const float threshold = .45f;
        const float range = Ceiling - threshold;
        foreach (ref float x in channel)
        {
            float excess = Math.Abs(x) - threshold;
            if (excess > 0) x = MathF.Sign(x) * (threshold + range * MathF.Tanh(excess / range));
        }
    }

    /// <summary>Turns the volume down around each peak that exceeds the ceiling of -1 dB.</summary>
    private static void Limit(StereoSound sound)
    {
        const int blockLength = 96;                         // 2 ms

        var gains = new float[(sound.Length + blockLength - 1) / blockLength];
        for (int b = 0; b < gains.Length; b++)
        {
            float peak = Ceiling;
            for (int i = b * blockLength; i < Math.Min(sound.Length, (b + 1) * blockLength); i++)
            {
                peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
            }
            gains[b] = Ceiling / peak;
        }

        if (gains.Any(g => g < 1)) ApplyGains(sound, blockLength, Smooth(gains, 4));
    }

    /// <summary>Smooths a series of gains without raising any of them.</summary>
    private static float[] Smooth(float[] gains, int neighbourCount)
    {
        var low = CombineNeighbours(gains, neighbourCount + 1, neighbours => neighbours.Min());
        return CombineNeighbours(low, neighbourCount, neighbours => neighbours.Average());
    }

    /// <summary>Combines each value with its neighbours. Wraps around at both ends, because music loops.</summary>
    /// <param name="values">The original values, which aren't changed.</param>
    /// <param name="neighbourCount">Number of neighbours on each side.</param>
    /// <param name="combine">Returns the new value for an original value and its neighbours.</param>
    private static float[] CombineNeighbours(float[] values, int neighbourCount, Func<float[], float> combine)
    {
        var neighbours = new float[2 * neighbourCount + 1];
        var result = new float[values.Length];
        for (int i = 0; i < values.Length; i++)
        {
            for (int k = 0; k < neighbours.Length; k++) neighbours[k] = values[((i + k - neighbourCount) % values.Length + values.Length) % values.Length];
            result[i] = combine(neighbours);
        }
        return result;
    }

    /// <summary>Applies a series of gains to a sound, interpolating linearly between them.</summary>
    /// <param name="sound">The sound to change.</param>
    /// <param name="interval">Number of audio frames between consecutive gains.</param>
    /// <param name="gains">Volume factors, starting at the beginning of the sound.</param>
    private static void ApplyGains(StereoSound sound, int interval, float[] gains)
    {
        Span<float> left = sound.Left, right = sound.Right;
        for (int i = 0; i < left.Length; i++)
        {
            int b = Math.Min(i / interval, gains.Length - 1);
            float g = gains[b] + (gains[(b + 1) % gains.Length] - gains[b]) * (i % interval) / interval;
            left[i] *= g;
            right[i] *= g;
        }
    }
}
