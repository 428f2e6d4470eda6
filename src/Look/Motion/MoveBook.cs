namespace Kelthorn.Look;

/// <summary>
/// Named poses and animation clips ("moves"), parsed from text in the format of content/Look/moves.txt. Error messages name the line and
/// the invalid word.
/// </summary>
public sealed class MoveBook
{
    private static readonly Lazy<MoveBook> game = new(() => Load(LookContent.GetTablePath("moves.txt")));

    private readonly Dictionary<string, Beat> poses = [];
    private readonly Dictionary<string, List<Move>> moves = [];

    /// <summary>Parses poses and moves from text.</summary>
    /// <param name="text">The text, in the format of content/Look/moves.txt.</param>
    /// <param name="name">Name of the source, for error messages.</param>
    public MoveBook(string text, string name = "moves") => TableLine.ReadAll(name, text, ReadLine);

    /// <summary>The poses and moves used in the game, from content/Look/moves.txt. The file is loaded only once.</summary>
    public static MoveBook Game => game.Value;

    /// <summary>Names of all moves.</summary>
    public IEnumerable<string> Kinds => moves.Keys;

    /// <summary>All variants of a move, in the order in which they are defined.</summary>
    public IReadOnlyList<Move> this[string kind] =>
        moves.TryGetValue(kind, out var variants) ? variants : throw new ArgumentException($"There is no move called \"{kind}\".");

    public static MoveBook Load(string file) => new(File.ReadAllText(file), file);

    /// <summary>Returns a named pose. Values that it doesn't set come from the pose "stand".</summary>
    public Pose GetStance(string name)
    {
        Pose stance = default;
        foreach (Beat pose in new[] { FindPose("stand"), FindPose(name) })
            for (int i = 0; i < pose.Targets.Length; i++)
                if (!float.IsNaN(pose.Targets[i]))
                    stance.All[i] = pose.Targets[i];
        return stance;
    }

    private Beat FindPose(string pose) =>
        poses.TryGetValue(pose, out Beat? found) ? found : throw new ArgumentException($"There is no pose called \"{pose}\".");

    /// <summary>Parses a line that defines a pose, "name = beat", or a move, "kind length middle region: beat | beat | ...".</summary>
    private void ReadLine(TableLine line)
    {
        string name = line.Next();
        string next = line.Next("\"=\" or the length of a move");
        if (next == "=")
            poses[name] = ReadBeat(line);
        else
            ReadMove(name, TableLine.ToNumber(next), line.Number("the middle of the move"), line.Next("the leading body region"), line);
    }

    private void ReadMove(string kind, float length, float middle, string lead, TableLine text)
    {
        if (!lead.EndsWith(':') || !Enum.TryParse(lead[..^1], ignoreCase: true, out BodyRegion region))
            throw new FormatException($"\"{lead}\" should be a region of the body, followed by a colon.");

        List<Beat> beats = [];
        var targets = new Beat();                           // all targets set by the beats so far
        while (text.HasMore)
        {
            Beat beat = ReadBeat(text);
            for (int i = 0; i < beat.SwingCount; i++)
                beats.Add(i == 0 ? beat : CreateSwing(beat, i, targets));
            if (beat.BasePose != null)
                targets = new();
            CopyTargets(targets, beat, 1);
        }

        if (!moves.TryGetValue(kind, out var variants))
            moves[kind] = variants = [];
        variants.Add(new(kind, length, middle, region, [.. beats]));
    }

    /// <summary>Creates a repetition of a keyframe that swings. Every other swing goes equally far to the opposite side.</summary>
    /// <param name="beat">The first swing.</param>
    /// <param name="repetition">Index of the repetition, starting at 1.</param>
    /// <param name="previousTargets">Targets set by the keyframes before the first swing.</param>
    private static Beat CreateSwing(Beat beat, int repetition, Beat previousTargets)
    {
        var next = new Beat { Start = beat.Start + repetition * beat.SwingInterval, Ease = beat.Ease, JumpHeight = beat.JumpHeight };
        for (int i = 0; i < next.Targets.Length; i++)
        {
            if (repetition % 2 == 0)
                next.Set(i, beat.Targets[i], beat.Factors[i]);
            else if (float.IsNaN(previousTargets.Targets[i]))
                next.Set(i, beat.Targets[i], -beat.Factors[i]); // mirrored about the stance
            else
                next.Set(i, 2 * previousTargets.Targets[i] - beat.Targets[i], beat.Factors[i]); // mirrored about the previous target
        }

        return next;
    }

    /// <summary>Parses a keyframe, up to the next "|". The syntax is explained at the top of content/Look/moves.txt.</summary>
    private Beat ReadBeat(TableLine text)
    {
        var beat = new Beat();
        while (text.HasMore && text.Next() is var word && word != "|")
        {
            string[] pose = word.Split('*');
            if (char.IsDigit(word[0]) || word[0] == '.')
                beat.Start = TableLine.ToNumber(word);
            else if (PoseEase.ByName.TryGetValue(word, out PoseEase ease))
                beat.Ease = ease;
            else if (word == "jump")
                beat.JumpHeight = text.Number("a jump height");
            else if (word == "swing")
                (beat.SwingCount, beat.SwingInterval) = ((int)text.Number("the number of swings"), text.Number("the seconds between swings"));
            else if (word is "stand" or "aim" or "hold")
                beat.BasePose = word;
            else if (Pose.IndexOf(word) is >= 0 and var number)
                beat.Set(number, text.Number($"a number for {word}"));
            else if (poses.TryGetValue(pose[0], out Beat? named))
                CopyTargets(beat, named, pose.Length > 1 ? TableLine.ToNumber(pose[1]) : 1);
            else
                throw new FormatException($"unknown word \"{word}\".");
        }
        return beat;
    }

    /// <summary>Copies all targets that a pose or keyframe sets into another keyframe.</summary>
    /// <param name="destination">The keyframe that receives the targets.</param>
    /// <param name="pose">The pose or keyframe to copy.</param>
    /// <param name="factor">Strength of the pose. 1 copies it as it is.</param>
    private static void CopyTargets(Beat destination, Beat pose, float factor)
    {
        for (int i = 0; i < pose.Targets.Length; i++)
            if (!float.IsNaN(pose.Targets[i]))
                destination.Set(i, pose.Targets[i], pose.Factors[i] * factor);
    }
}
