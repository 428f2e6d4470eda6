using System.Globalization;

namespace Kelthorn.Look;

/// <summary>Reads the book of moves: poses with a name, and clips made of them. An unknown word is an error.</summary>
public sealed class MoveBook
{
    /// <summary>content/Look/moves.txt, read once.</summary>
    public static readonly MoveBook Game = new(File.ReadAllText(LookContent.Table("moves.txt")));

    private readonly Dictionary<string, Beat> poses = [];
    private readonly Dictionary<string, List<Move>> moves = [];

    public IEnumerable<string> Kinds => moves.Keys;

    /// <summary>The variants of a kind, in the order of the book.</summary>
    public IReadOnlyList<Move> this[string kind] => moves[kind];

    public MoveBook(string text)
    {
        foreach (var raw in text.Split('\n'))
        {
            string line = raw.Split('#')[0].Trim();
            if (line.Length == 0) continue;
            int at = line.IndexOfAny([':', '=']);
            var head = Words(line[..at]);
            if (line[at] == '=') poses[head[0]] = ReadBeat(line[(at + 1)..]);
            else ReadMove(head, line[(at + 1)..]);
        }
    }

    /// <summary>A named pose on top of the one called "stand".</summary>
    public Pose Stance(string name)
    {
        Pose p = default;
        foreach (var pose in (Beat[])[poses["stand"], poses[name]])
            for (int i = 0; i < pose.Value.Length; i++)
                if (!float.IsNaN(pose.Value[i])) p.All[i] = pose.Value[i];
        return p;
    }

    // kind length middle lead: beat | beat | ...
    private void ReadMove(string[] head, string text)
    {
        List<Beat> beats = [];
        var was = new Beat();                                  // the goals so far
        foreach (var part in text.Split('|'))
        {
            var beat = ReadBeat(part);
            for (int i = 0; i < beat.Times; i++) beats.Add(i == 0 ? beat : Again(beat, i, was));
            if (beat.Base != null) was = new();
            Add(was, beat, 1);
        }
        if (!moves.TryGetValue(head[0], out var variants)) moves[head[0]] = variants = [];
        variants.Add(new(head[0], Number(head[1]), Number(head[2]), Enum.Parse<BodyRegion>(head[3], true), [.. beats]));
    }

    /// <summary>"swing": the same beat again, every other time as far to the other side of where the body was.</summary>
    private static Beat Again(Beat beat, int time, Beat was)
    {
        var b = new Beat { Start = beat.Start + time * beat.Every, Ease = beat.Ease, Jump = beat.Jump };
        for (int i = 0; i < b.Value.Length; i++)
            if (time % 2 == 0) b.Set(i, beat.Value[i], beat.Factor[i]);
            else if (float.IsNaN(was.Value[i])) b.Set(i, beat.Value[i], -beat.Factor[i]);
            else b.Set(i, 2 * was.Value[i] - beat.Value[i], beat.Factor[i]);
        return b;
    }

    // start, ease, "jump" height, "swing" times seconds, a base, named poses (whip*1.3 = more of it), numbers of the pose
    private Beat ReadBeat(string text)
    {
        var beat = new Beat();
        var words = Words(text);
        for (int i = 0; i < words.Length; i++)
        {
            string word = words[i];
            var parts = word.Split('*');
            if (char.IsDigit(word[0]) || word[0] == '.') beat.Start = Number(word);
            else if (Ease.ByName.TryGetValue(word, out var ease)) beat.Ease = ease;
            else if (word == "jump") beat.Jump = Number(words[++i]);
            else if (word == "swing") (beat.Times, beat.Every) = ((int)Number(words[++i]), Number(words[++i]));
            else if (word is "stand" or "aim" or "hold") beat.Base = word;
            else if (Pose.Index(word) is >= 0 and var number) beat.Set(number, Number(words[++i]));
            else if (poses.TryGetValue(parts[0], out var pose)) Add(beat, pose, parts.Length > 1 ? Number(parts[1]) : 1);
            else throw new FormatException($"Unknown word '{word}' in '{text}'");
        }
        return beat;
    }

    private static void Add(Beat to, Beat pose, float factor)
    {
        for (int i = 0; i < pose.Value.Length; i++)
            if (!float.IsNaN(pose.Value[i])) to.Set(i, pose.Value[i], pose.Factor[i] * factor);
    }

    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
