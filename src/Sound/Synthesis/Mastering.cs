namespace Kelthorn.Sound.Synthesis;

/// <summary>Brings finished sounds to their loudness, with no peak above -1 dB.</summary>
internal static class Mastering
{
    private const float Ceiling = .89f;                     // -1 dB

    /// <summary>Peaks of an effect bend, which makes blows firmer.</summary>
    public static void SetEffect(Stereo sound, float lufs)
    {
        for (int pass = 0; pass < 3; pass++)                 // bending costs loudness, so look again
        {
            sound.Scale(Loudness.Amplitude(Math.Min(lufs - Loudness.Loudest(sound), 12)));
            Bend(sound.Left);
            Bend(sound.Right);
        }
    }

    /// <summary>
    /// Moments of music that are louder than the whole are halved in dB, so that they don't cover an effect.
    /// All of it works in a ring, so loops stay seamless.
    /// </summary>
    public static void SetMusic(Stereo sound, float lufs)
    {
        float whole = Loudness.Whole(sound);
        var gain = Loudness.Blocks(sound, .04f, .02f).Select(p => Loudness.Amplitude(Math.Max(0, Loudness.Lufs(p) - whole) * -.5f)).ToArray();
        Turn(sound, (int)(.02f * Synth.Rate), Smooth(gain, 3));
        sound.Scale(Loudness.Amplitude(lufs - Loudness.Whole(sound)));
        Limit(sound);
    }

    private static void Bend(Span<float> channel)
    {
        const float straight = .45f, room = Ceiling - straight;
        foreach (ref float x in channel)
        {
            float over = Math.Abs(x) - straight;
            if (over > 0) x = MathF.Sign(x) * (straight + room * MathF.Tanh(over / room));
        }
    }

    /// <summary>Turns the sound down round each peak above the ceiling.</summary>
    private static void Limit(Stereo sound)
    {
        const int size = 96;                                // 2 ms
        var gain = new float[(sound.Length + size - 1) / size];
        for (int b = 0; b < gain.Length; b++)
        {
            float peak = Ceiling;
            for (int i = b * size; i < Math.Min(sound.Length, (b + 1) * size); i++)
            {
                peak = Math.Max(peak, Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i])));
            }
            gain[b] = Ceiling / peak;
        }
        if (gain.Any(g => g < 1)) Turn(sound, size, Smooth(gain, 4));
    }

    /// <summary>No value above any that it replaces: first the lowest of the neighbours, then their middle.</summary>
    private static float[] Smooth(float[] gain, int reach)
    {
        var low = Neighbours(gain, reach + 1, near => near.Min());
        return Neighbours(low, reach, near => near.Average());
    }

    /// <summary>Replaces each value by something of those round it; the last one stands beside the first.</summary>
    private static float[] Neighbours(float[] values, int reach, Func<float[], float> choose)
    {
        var near = new float[2 * reach + 1];
        var chosen = new float[values.Length];
        for (int i = 0; i < values.Length; i++)
        {
            for (int k = 0; k < near.Length; k++) near[k] = values[((i + k - reach) % values.Length + values.Length) % values.Length];
            chosen[i] = choose(near);
        }
        return chosen;
    }

    /// <summary>Applies gains that stand a number of frames apart.</summary>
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
