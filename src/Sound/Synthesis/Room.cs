namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Room reverb, simulated by a feedback delay network: eight delay lines that feed into each other and lose high frequencies.
/// </summary>
/// <param name="size">Room size, as a factor for all delays.</param>
/// <param name="reverbSeconds">Time until the reverb has faded by 60 dB, in seconds.</param>
/// <param name="cutoffHz">Frequency above which the echoes are damped, in Hz.</param>
internal sealed class Room(float size, float reverbSeconds, float cutoffHz)
{
    private const int LineCount = 8;

    /// <summary>
    /// Delay of each line in a room of size 1, in milliseconds. None is a multiple of another, which keeps the echoes from coinciding.
    /// </summary>
    private static readonly float[] lineDelays = [29.7f, 34.1f, 37.9f, 41.3f, 46.7f, 51.1f, 56.9f, 61.3f];

    private static readonly Dictionary<string, Room> rooms = new()
    {
        ["box"] = new(.22f, .3f, 5000),                     // a cardboard box
        ["chamber"] = new(.8f, 1.3f, 4200),                 // the usual room for music
        ["valley"] = new(1.5f, 2.6f, 3200),
    };

    public static Room Named(string name) => rooms.TryGetValue(name, out var room)
        ? room
        : throw new FormatException($"no room is called '{name}'; there are {string.Join(", ", rooms.Keys)}");

    /// <summary>Replaces a sound with its reverb. The result is longer than the original, but about as loud.</summary>
    public void ConvertToReverb(StereoSound sound)
    {
        sound.EnsureLength(sound.Length + (int)(reverbSeconds * Synth.SampleRate));
        Span<float> left = sound.Left;
        Span<float> right = sound.Right;

        var lines = lineDelays.Select(ms => new float[(int)(ms * size * Synth.SampleRate / 1000)]).ToArray();
        var loss = lines.Select(l => MathF.Pow(.001f, l.Length / (reverbSeconds * Synth.SampleRate))).ToArray();
        Span<int> positions = stackalloc int[LineCount];
        Span<float> damped = stackalloc float[LineCount];
        Span<float> echoes = stackalloc float[LineCount];

        AllPassFilter[] leftFilters = [new(211), new(162), new(561), new(410)];
        AllPassFilter[] rightFilters = [new(223), new(149), new(547), new(431)];
        float damping = 1 - MathF.Exp(-MathF.Tau * cutoffHz / Synth.SampleRate);
        float level = MathF.Sqrt((1 - loss[3] * loss[3]) * 2);

        for (int i = 0; i < left.Length; i++)
        {
            float l = left[i];
            float r = right[i];
            foreach (var filter in leftFilters) l = filter.Next(l);
            foreach (var filter in rightFilters) r = filter.Next(r);

            float sum = 0;
            for (int k = 0; k < LineCount; k++)
            {
                damped[k] += damping * (lines[k][positions[k]] * loss[k] - damped[k]) + Synth.Tiny;
                echoes[k] = damped[k];
                sum += echoes[k];
            }

            // Each line receives the echoes of all lines. Subtracting this value keeps their total energy the same.
            sum /= LineCount / 2;
            for (int k = 0; k < LineCount; k++)
            {
                float input = k % 2 == 0 ? l : r;
                int sign = k % 4 < 2 ? 1 : -1;
                lines[k][positions[k]] = input * sign + echoes[k] - sum;
                if (++positions[k] == lines[k].Length) positions[k] = 0;
            }

            left[i] = (echoes[0] - echoes[2] + echoes[4] - echoes[6]) * level;
            right[i] = (echoes[1] - echoes[3] + echoes[5] - echoes[7]) * level;
        }
    }

    /// <summary>All-pass filter that turns a sound into many small echoes without changing its timbre.</summary>
    /// <param name="length">Time between consecutive echoes, in samples.</param>
    private sealed class AllPassFilter(int length)
    {
        private const float Feedback = .65f;

        private readonly float[] buffer = new float[length];
        private int position;

        public float Next(float x)
        {
            float delayed = buffer[position];
            float inside = x - Feedback * delayed;
            buffer[position] = inside;
            position = (position + 1) % buffer.Length;
            return delayed + Feedback * inside;
        }
    }
}
