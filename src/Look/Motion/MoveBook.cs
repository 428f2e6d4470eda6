namespace Kelthorn.Look;

/// <summary>The book of moves: poses with a name, and clips made of them. A mistake in its text is reported with its line and word.</summary>
public sealed class MoveBook
{
    private static readonly Lazy<MoveBook> game = new(() => Load(LookContent.Table("moves.txt")));

    private readonly Dictionary<string, Beat> poses = [];
    private readonly Dictionary<string, List<Move>> moves = [];

    public MoveBook(string text, string name = "moves") => TableLine.ReadAll(name, text, ReadLine);

    /// <summary>content/Look/moves.txt, read once.</summary>
    public static MoveBook Game => game.Value;

    public IEnumerable<string> Kinds => moves.Keys;

    /// <summary>The variants of a kind, in the order of the book. Variant 1 is the first.</summary>
    public IReadOnlyList<Move> this[string kind] =>
        moves.TryGetValue(kind, out var variants) ? variants : throw new ArgumentException($"The book has no move called \"{kind}\".");

    public static MoveBook Load(string file) => new(File.ReadAllText(file), file);

    /// <summary>A named pose on top of the one called "stand".</summary>
    public Pose Stance(string name)
    {
        Pose stance = default;
        foreach (Beat pose in new[] { Find("stand"), Find(name) })
            for (int i = 0; i < pose.Value.Length; i++)
                if (!float.IsNaN(pose.Value[i]))
                    stance.All[i] = pose.Value[i];
        return stance;
    }

    private Beat Find(string pose) =>
        poses.TryGetValue(pose, out Beat? found) ? found : throw new ArgumentException($"The book has no pose called \"{pose}\".");

    // name = beat, or: kind length middle lead: beat | beat | ...
    private void ReadLine(TableLine line)
    {
        string name = line.Next();
        string next = line.Next("\"=\", or a clip's length,");
        if (next == "=")
            poses[name] = ReadBeat(line);
        else
            ReadMove(name, TableLine.ToNumber(next), line.Number("its middle"), line.Next("the leading part of the body"), line);
    }

    private void ReadMove(string kind, float length, float middle, string lead, TableLine text)
    {
        if (!lead.EndsWith(':') || !Enum.TryParse(lead[..^1], ignoreCase: true, out BodyRegion region))
            throw new FormatException($"\"{lead}\" should be a part of the body and a colon.");

        List<Beat> beats = [];
        var goals = new Beat();                                // those of the beats so far
        while (text.More)
        {
            Beat beat = ReadBeat(text);
            for (int i = 0; i < beat.Times; i++)
                beats.Add(i == 0 ? beat : Swing(beat, i, goals));
            if (beat.Base != null)
                goals = new();
            Add(goals, beat, 1);
        }
        if (!moves.TryGetValue(kind, out var variants))
            moves[kind] = variants = [];
        variants.Add(new(kind, length, middle, region, [.. beats]));
    }

    /// <summary>"swing": the same beat again, every other time as far to the other side of where the body was.</summary>
    private static Beat Swing(Beat beat, int time, Beat was)
    {
        var next = new Beat { Start = beat.Start + time * beat.Every, Ease = beat.Ease, Jump = beat.Jump };
        for (int i = 0; i < next.Value.Length; i++)
            if (time % 2 == 0)
                next.Set(i, beat.Value[i], beat.Factor[i]);
            else if (float.IsNaN(was.Value[i]))
                next.Set(i, beat.Value[i], -beat.Factor[i]);
            else
                next.Set(i, 2 * was.Value[i] - beat.Value[i], beat.Factor[i]);
        return next;
    }

    // up to the next "|": start, ease, "jump" height, "swing" times seconds, a base, named poses (whip*1.3 = more of it), numbers of the pose
    private Beat ReadBeat(TableLine text)
    {
        var beat = new Beat();
        while (text.More && text.Next() is var word && word != "|")
        {
            string[] pose = word.Split('*');
            if (char.IsDigit(word[0]) || word[0] == '.')
                beat.Start = TableLine.ToNumber(word);
            else if (PoseEase.ByName.TryGetValue(word, out PoseEase ease))
                beat.Ease = ease;
            else if (word == "jump")
                beat.Jump = text.Number("a height");
            else if (word == "swing")
                (beat.Times, beat.Every) = ((int)text.Number("how often"), text.Number("seconds"));
            else if (word is "stand" or "aim" or "hold")
                beat.Base = word;
            else if (Pose.Index(word) is >= 0 and var number)
                beat.Set(number, text.Number($"a number for {word}"));
            else if (poses.TryGetValue(pose[0], out Beat? named))
                Add(beat, named, pose.Length > 1 ? TableLine.ToNumber(pose[1]) : 1);
            else
                throw new FormatException($"nobody knows the word \"{word}\".");
        }
        return beat;
    }

    private static void Add(Beat to, Beat pose, float factor)
    {
        for (int i = 0; i < pose.Value.Length; i++)
            if (!float.IsNaN(pose.Value[i]))
                to.Set(i, pose.Value[i], pose.Factor[i] * factor);
    }
}
