using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>
/// Reads .tune files. A tune starts with "tune NAME ...", followed by its musicians, its sections and the order in which they are played.
/// Below it, "colour NAME ..." can define a variation in another key or with other instruments. Errors include the file name and line
/// number.
/// </summary>
internal sealed class TuneReader
{
    private readonly SoundBook book;
    private readonly Tune tune;
    private readonly Key writtenKey;                        // key in which the notes are written; a colour can transpose them
    private readonly Dictionary<string, Part> parts = [];
    private readonly Dynamics dynamics = new();
    private List<(BookLine Line, string Part)> order = [];
    private Part? currentPart;                              // section that is being read

    private TuneReader(SoundBook book, List<BookLine> lines, List<BookLine>? colour)
    {
        this.book = book;
        tune = new(GetName(lines[0]) + (colour == null ? "" : "." + GetName(colour[0])));
        ReadHeader(lines[0]);
        writtenKey = tune.Key;
        if (colour != null) ReadHeader(colour[0]);

        foreach (var line in lines.Skip(1).Concat(colour?.Skip(1) ?? [])) line.Parse(words => ReadLine(line, words));
        foreach (var (line, name) in order)
        {
            if (!parts.TryGetValue(name, out var next)) throw line.CreateError($"no part is called '{name}'");
            AppendPart(next, name);
        }

        // Between two dynamic markings, the volume changes gradually. The second one can be in a later section, so apply all markings last.
        foreach (var notes in tune.Notes.Values)
        {
            for (int i = 0; i < notes.Count; i++)
            {
                notes[i] = notes[i] with { Decibels = notes[i].Decibels + dynamics.GetDecibels(notes[i].Beat) };
            }
        }
    }

    /// <summary>Reads all tunes from the .tune files in a folder. The sound book must contain their instruments.</summary>
    public static IEnumerable<Tune> Load(string folder, SoundBook book) =>
        Directory.GetFiles(folder, "*.tune").Order(StringComparer.Ordinal).SelectMany(f => Read(Path.GetFileName(f), File.ReadAllText(f), book));

    /// <summary>Reads all tunes in a .tune file. Each variation ("colour") becomes a separate tune, such as "GameSceneTheme.Ice".</summary>
    /// <param name="file">File name for error messages.</param>
    /// <param name="text">Contents of the file.</param>
    /// <param name="book">Sound book that contains the instruments.</param>
    public static List<Tune> Read(string file, string text, SoundBook book)
    {
        List<List<BookLine>> blocks = [];                   // the lines of each tune and each colour
        foreach (var line in BookLine.Read(file, text))
        {
            if (GetFirstWord(line) is "tune" or "colour") blocks.Add([]);
            if (blocks.Count == 0) throw line.CreateError("this line comes before the first tune");
            blocks[^1].Add(line);
        }

        List<Tune> tunes = [];
        for (int i = 0; i < blocks.Count; i++)
        {
            if (GetFirstWord(blocks[i][0]) == "colour") continue;
            tunes.Add(new TuneReader(book, blocks[i], null).tune);
            foreach (var colour in GetColours(blocks, i)) tunes.Add(new TuneReader(book, blocks[i], colour).tune);
        }
        return tunes;
    }

    private static string GetFirstWord(BookLine line) => new WordReader(line.Text).ReadWord();

    private static string GetName(BookLine header)
    {
        string name = "";
        header.Parse(words =>
        {
            words.ReadWord();
            name = words.ReadWord();
        });
        return name;
    }

    /// <summary>
    /// Returns the variations ("colours") of a tune, each as a list of its lines. These are the colours defined below the tune, or below
    /// another tune if the header says "colours NAME".
    /// </summary>
    private static IEnumerable<List<BookLine>> GetColours(List<List<BookLine>> blocks, int tuneIndex)
    {
        var header = blocks[tuneIndex][0];
        var words = header.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        int at = Array.IndexOf(words, "colours");
        if (at >= 0 && at + 1 < words.Length)
            tuneIndex = blocks.FindIndex(b => GetFirstWord(b[0]) == "tune" && GetName(b[0]) == words[at + 1]);

        if (tuneIndex < 0) throw header.CreateError($"no tune is called '{words[at + 1]}' in this file");
        return blocks.Skip(tuneIndex + 1).TakeWhile(b => GetFirstWord(b[0]) == "colour");
    }

    private void ReadHeader(BookLine header) => header.Parse(words =>
    {
        words.ReadWord();                                       // "tune" or "colour"
        words.ReadWord();                                       // name
        tune.ReadHeader(words);
    });

    private void ReadLine(BookLine line, WordReader words)
    {
        if (words.NextWord == "part")
        {
            ReadPart(line, words);
        }
        else if (words.NextWord == "play")
        {
            words.ReadWord();
            order = [];
            while (!words.IsAtEnd) order.Add((line, words.ReadWord()));
        }
        else if (line.Text.Contains('|'))
        {
            if (currentPart == null) throw new FormatException("these bars don't belong to a part");
            currentPart.Add(line);
        }
        else
        {
            var musician = Musician.Read(words);
            if (!book.Has(musician.Instrument))
                throw new FormatException($"no instrument is called '{musician.Instrument}'");
            tune.Musicians[musician.Name] = musician;
        }
    }

    /// <summary>Starts a new section. "part reply = call" creates the section "reply" as a copy of "call".</summary>
    private void ReadPart(BookLine line, WordReader words)
    {
        words.ReadWord();
        string name = words.ReadWord();

        if (words.IsAtEnd)
        {
            currentPart = new(line);
        }
        else
        {
            words.Expect("=");
            string original = words.ReadWord();
            if (!parts.TryGetValue(original, out var found))
                throw new FormatException($"no part is called '{original}'");
            currentPart = Part.Copy(line, found);
        }

        parts[name] = currentPart;
    }

    /// <summary>Appends a section's chords, dynamic markings and notes to the tune.</summary>
    private void AppendPart(Part part, string name)
    {
        float start = tune.Length;
        int count = part["chords"].Count;
        if (count == 0) throw part.Line.CreateError($"part {name} has no chords");
        tune.Length += count * tune.BeatsPerBar;

        ReadRow("chords", (symbol, at, _) =>
        {
            if (symbol != "-") tune.Harmony.Add(at, new(symbol, writtenKey, tune.Key));
        });
        ReadRow("loud", (symbol, at, _) =>
        {
            if (symbol != "-") dynamics.Add(at, symbol);
        });

        foreach (var row in part.RowNames.Where(n => n is not ("chords" or "loud")))
        {
            if (!tune.Musicians.TryGetValue(row, out var musician))
                throw part[row][0].Line.CreateError($"no player is called '{row}'");
            if (!tune.Notes.TryGetValue(row, out var notes)) tune.Notes[row] = notes = [];
            ReadRow(row, new NoteParser(musician, tune.Harmony, writtenKey, tune.Key, notes).Read);
        }

        void ReadRow(string row, Action<string, float, float> read)
        {
            var bars = part[row];
            if (bars.Count > 0 && count % bars.Count != 0)
                throw bars[0].Line.CreateError($"'{row}' has {bars.Count} bars, the chords of part {name} have {count}");

            for (int b = 0; b < count && bars.Count > 0; b++) // a row with fewer bars than the section is repeated
            {
                var bar = bars[b % bars.Count];
                bar.Line.Parse(_ => bar.Read(start + b * tune.BeatsPerBar, tune.BeatsPerBar, read));
            }
        }
    }
}
