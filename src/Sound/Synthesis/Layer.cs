namespace Kelthorn.Sound.Synthesis;

/// <summary>One source of a patch and the words that shape it. The README of the sound workshop explains them all.</summary>
internal sealed class Layer
{
    /// <summary>Every word with the number of values after it.</summary>
    private static readonly Dictionary<string, int> known = new()
    {
        ["at"] = 1, ["times"] = 1, ["every"] = 1,                                       // when
        ["up"] = 1, ["hold"] = 1, ["fall"] = 1, ["stop"] = 1,                           // how it rises and ends
        ["gain"] = 1, ["pan"] = 1, ["wide"] = 1, ["tremble"] = 2, ["drive"] = 1,        // how loud, where, how rough
        ["vibrato"] = 2, ["wander"] = 1, ["detune"] = 1, ["slide"] = 1,                 // pitch
        ["bright"] = 1, ["pick"] = 1, ["hard"] = 1, ["width"] = 1, ["push"] = 2,        // strings, bodies, pulses, bells
        ["size"] = 1, ["strain"] = 1, ["breath"] = 1,                                   // speech
    };

    private static readonly string[] sources = ["sine", "tri", "saw", "pulse", "bell", "noise", "grains", "string", "body", "say", "use"];

    public Layer(BookLine line, string text)
    {
        Line = line;
        var words = new BookWords(text);
        Source = words.Next();
        if (!sources.Contains(Source)) throw new FormatException($"'{Source}' is no source; there are {string.Join(", ", sources)}");
        if (Source is "body" or "say" or "use") Name = words.Next();
        while (!words.IsAtEnd && !IsWord(words.Ahead)) Pitches.Add(new(words.Next()));
        while (!words.IsAtEnd) ReadWord(words);
        if (Source == "say") Phoneme.Read(Name);
        if (Pitches.Count == 0 && Source is not ("noise" or "use")) throw new FormatException($"'{Source}' needs a pitch");
    }

    /// <summary>Where it is written.</summary>
    public BookLine Line { get; }

    public string Source { get; }

    /// <summary>The material of a body, the letters to say, the patch to use.</summary>
    public string Name { get; } = "";

    public List<Curve> Pitches { get; } = [];
    public Dictionary<string, Curve[]> Words { get; } = [];
    public List<(FilterKind Kind, Curve Hz, Curve Q)> Filters { get; } = [];

    /// <summary>Its pitch follows the note that is played.</summary>
    public bool IsPitched => Pitches.Count > 0 && Pitches[0].IsOfNote;

    private static bool IsWord(string word) => word is "low" or "high" or "band" || known.ContainsKey(word);

    private void ReadWord(BookWords words)
    {
        string word = words.Next();
        if (word == "low") Filters.Add((FilterKind.Low, new(words.Next()), new(".7")));
        else if (word == "high") Filters.Add((FilterKind.High, new(words.Next()), new(".7")));
        else if (word == "band") Filters.Add((FilterKind.Band, new(words.Next()), new("1.5")));
        else if (word == "q" && Filters.Count > 0) Filters[^1] = Filters[^1] with { Q = new(words.Next()) };
        else if (known.TryGetValue(word, out int count)) Words[word] = [.. Enumerable.Range(0, count).Select(_ => new Curve(words.Next()))];
        else throw new FormatException($"unknown word '{word}'");
    }
}
