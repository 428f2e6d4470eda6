namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// One layer of a sound effect or instrument: a sound source and the parameters that shape it. tools/SoundLab/README.md explains all
/// parameters.
/// </summary>
internal sealed class Layer
{
    /// <summary>Number of values that each layer parameter takes, keyed by parameter name.</summary>
    private static readonly Dictionary<string, int> valueCounts = new()
    {
        ["at"] = 1, ["times"] = 1, ["every"] = 1,                                       // time and repetition
        ["up"] = 1, ["hold"] = 1, ["fall"] = 1, ["stop"] = 1,                           // volume envelope
        ["gain"] = 1, ["pan"] = 1, ["wide"] = 1, ["tremble"] = 2, ["drive"] = 1,        // volume, position and distortion
        ["vibrato"] = 2, ["wander"] = 1, ["detune"] = 1, ["slide"] = 1,                 // pitch
        ["bright"] = 1, ["pick"] = 1, ["hard"] = 1, ["width"] = 1, ["push"] = 2,        // strings, bodies, pulse waves and bells
        ["size"] = 1, ["strain"] = 1, ["breath"] = 1,                                   // speech
    };

    private static readonly string[] sourceKinds = ["sine", "tri", "saw", "pulse", "bell", "noise", "grains", "string", "body", "say", "use"];

    public Layer(BookLine line, string text)
    {
        Line = line;
        var words = new WordReader(text);
        SourceKind = words.ReadWord();
        if (!sourceKinds.Contains(SourceKind))
        {
            throw new FormatException($"no sound source is called '{SourceKind}'; there are {string.Join(", ", sourceKinds)}");
        }

        if (SourceKind is "body" or "say" or "use") SourceArgument = words.ReadWord();
        while (!words.IsAtEnd && !IsParameter(words.NextWord)) Pitches.Add(new(words.ReadWord()));
        while (!words.IsAtEnd) ReadParameter(words);

        if (SourceKind == "say") Phoneme.Read(SourceArgument); // reports invalid letters early
        if (Pitches.Count == 0 && SourceKind is not ("noise" or "use"))
        {
            throw new FormatException($"'{SourceKind}' needs a pitch");
        }
    }

    /// <summary>The line of the sound file that defines this layer.</summary>
    public BookLine Line { get; }

    /// <summary>Kind of sound source, such as "sine" or "body".</summary>
    public string SourceKind { get; }

    /// <summary>
    /// Additional argument of the source: the material of a "body", the letters to "say", or the name of the sound to "use". Empty for
    /// other sources.
    /// </summary>
    public string SourceArgument { get; } = "";

    /// <summary>Pitches in Hz. A "use" source plays them one after another. Other sources only use the first.</summary>
    public List<CurveExpression> Pitches { get; } = [];

    /// <summary>Values of the parameters that this layer sets, keyed by parameter name.</summary>
    public Dictionary<string, CurveExpression[]> Parameters { get; } = [];

    /// <summary>Filters, in the order they are applied.</summary>
    public List<(FilterKind Kind, CurveExpression Hz, CurveExpression Q)> Filters { get; } = [];

    /// <summary>Whether the pitch is relative to the played note, as in "*2".</summary>
    public bool IsPitched => Pitches.Count > 0 && Pitches[0].IsRelativeToNote;

    private static bool IsParameter(string word) => word is "low" or "high" or "band" || valueCounts.ContainsKey(word);

    private void ReadParameter(WordReader words)
    {
        string word = words.ReadWord();
        switch (word)
        {
            case "low": Filters.Add((FilterKind.Low, new(words.ReadWord()), new(".7"))); break;
            case "high": Filters.Add((FilterKind.High, new(words.ReadWord()), new(".7"))); break;
            case "band": Filters.Add((FilterKind.Band, new(words.ReadWord()), new("1.5"))); break;
            case "q" when Filters.Count > 0: Filters[^1] = Filters[^1] with { Q = new(words.ReadWord()) }; break;
            default:
                if (!valueCounts.TryGetValue(word, out int count)) throw new FormatException($"unknown word '{word}'");
                Parameters[word] = [.. Enumerable.Range(0, count).Select(_ => new CurveExpression(words.ReadWord()))];
                break;
        }
    }
}
