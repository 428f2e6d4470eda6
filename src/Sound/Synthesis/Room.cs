namespace Kelthorn.Sound.Synthesis;

/// <summary>The air round a sound: eight delays that feed each other and lose their highs on the way.</summary>
internal sealed class Room(float size, float ring, float bright)
{
    private const int Lines = 8;

    /// <summary>Lengths in ms in a room of size 1; none is a multiple of another.</summary>
    private static readonly float[] walls = [29.7f, 34.1f, 37.9f, 41.3f, 46.7f, 51.1f, 56.9f, 61.3f];

    private static readonly Dictionary<string, Room> rooms = new()
    {
        ["box"] = new(.22f, .3f, 5000),                     // of cardboard
        ["chamber"] = new(.8f, 1.3f, 4200),                 // where the band plays
        ["valley"] = new(1.5f, 2.6f, 3200),
    };

    public static Room Named(string name) =>
        rooms.TryGetValue(name, out var room) ? room : throw new FormatException($"no room is called '{name}'; there are {string.Join(", ", rooms.Keys)}");

    /// <summary>Replaces a sound by the room's answer to it, which is as loud on the whole.</summary>
    public void Answer(Stereo sound)
    {
        sound.Need(sound.Length + (int)(ring * Synth.Rate));
        Span<float> left = sound.Left, right = sound.Right, dull = stackalloc float[Lines], heard = stackalloc float[Lines];
        Span<int> at = stackalloc int[Lines];
        var lines = walls.Select(ms => new float[(int)(ms * size * Synth.Rate / 1000)]).ToArray();
        var loss = lines.Select(l => MathF.Pow(.001f, l.Length / (ring * Synth.Rate))).ToArray();
        Scatter[] leftEchoes = [new(211), new(162), new(561), new(410)], rightEchoes = [new(223), new(149), new(547), new(431)];
        float open = 1 - MathF.Exp(-MathF.Tau * bright / Synth.Rate), level = MathF.Sqrt((1 - loss[3] * loss[3]) * 2);
        for (int i = 0; i < left.Length; i++)
        {
            float l = left[i], r = right[i], sum = 0;
            foreach (var echo in leftEchoes) l = echo.Next(l);
            foreach (var echo in rightEchoes) r = echo.Next(r);
            for (int k = 0; k < Lines; k++)
            {
                dull[k] += open * (lines[k][at[k]] * loss[k] - dull[k]) + Synth.Tiny;
                sum += heard[k] = dull[k];
            }
            sum /= Lines / 2;                               // each line takes from all: a mirror, so nothing is won or lost
            for (int k = 0; k < Lines; k++)
            {
                lines[k][at[k]] = (k % 2 == 0 ? l : r) * (k % 4 < 2 ? 1 : -1) + heard[k] - sum;
                if (++at[k] == lines[k].Length) at[k] = 0;
            }
            left[i] = (heard[0] - heard[2] + heard[4] - heard[6]) * level;
            right[i] = (heard[1] - heard[3] + heard[5] - heard[7]) * level;
        }
    }

    /// <summary>Makes many small echoes of one, without changing its colour.</summary>
    private sealed class Scatter(int length)
    {
        private readonly float[] line = new float[length];
        private int at;

        public float Next(float x)
        {
            float old = line[at], inside = x - .65f * old;
            line[at] = inside;
            at = (at + 1) % line.Length;
            return old + .65f * inside;
        }
    }
}
