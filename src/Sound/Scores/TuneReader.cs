using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>
/// Reads .tune files. A tune starts with "tune NAME ...", followed by its musicians, its sections and their order. Below it, "colour NAME
/// ..." defines a variation in another key or with other musicians. Errors report the file and line.
/// </summary>
internal sealed class TuneReader
{
    private readonly SoundBook book;
    private readonly Tune tune;
    private readonly Key written;                           // key of the tune itself; a colour can change the key that is heard
    private readonly Dictionary<string, Part> parts = [];
    private readonly Dynamics dynamics = new();
    private List<(BookLine Line, string Part)> order = [];
    private Part? part;                                     // section to which the next bars belong

    private TuneReader(SoundBook book, List<BookLine> lines, List<BookLine>? colour)
    {
        this.book = book;
        tune = new(NameOf(lines[0]) + (colour == null ? "" : "." + NameOf(colour[0])));
        ReadHead(lines[0]);
        written = tune.Key;
        if (colour != null) ReadHead(colour[0]);

        foreach (var line in lines.Skip(1).Concat(colour?.Skip(1) ?? [])) line.Parse(words => ReadLine(line, words));
        foreach (var (line, name) in order)
        {
            if (!parts.TryGetValue(name, out var next)) throw line.CreateError($"no part is called '{name}'");
            Write(next, name);
        }

        // The volume of a note can depend on a mark in a later section, so it is only known now.
        foreach (var notes in tune.Notes.Values)
        {
            for (int i = 0; i < notes.Count; i++)
            {
                notes[i] = notes[i] with { Decibels = notes[i].Decibels + dynamics.At(notes[i].Beat) };
            }
        }
    }

    /// <summary>Reads all .tune files in a folder. The book must contain their instruments.</summary>
    public static IEnumerable<Tune> Load(string folder, SoundBook book) =>
        Directory.GetFiles(folder, "*.tune").Order(StringComparer.Ordinal).SelectMany(f => Read(Path.GetFileName(f), File.ReadAllText(f), book));

    /// <summary>Reads all tunes in a text. A colour becomes a tune of its own, such as "GameSceneTheme.Ice".</summary>
    /// <param name="file">File name for error messages.</param>
    /// <param name="text">Content of the file.</param>
    /// <param name="book">Book that contains the instruments.</param>
    public static List<Tune> Read(string file, string text, SoundBook book)
    {
        List<List<BookLine>> blocks = [];                   // the lines of each tune and each colour
        foreach (var line in BookLine.Read(file, text))
        {
            if (First(line) is "tune" or "colour") blocks.Add([]);
            if (blocks.Count == 0) throw line.CreateError("this line comes before the first tune");
            blocks[^1].Add(line);
        }

        List<Tune> tunes = [];
        for (int i = 0; i < blocks.Count; i++)
        {
            if (First(blocks[i][0]) == "colour") continue;
            tunes.Add(new TuneReader(book, blocks[i], null).tune);
            foreach (var colour in Colours(blocks, i)) tunes.Add(new TuneReader(book, blocks[i], colour).tune);
        }
        return tunes;
    }

    private static string First(BookLine line) => new BookWords(line.Text).Next();

    private static string NameOf(BookLine head)
    {
        string name = "";
        head.Parse(words =>
        {
            words.Next();
            name = words.Next();
        });
        return name;
    }

    /// <summary>Returns the colours that follow a tune, or those of another tune if the header says "colours NAME".</summary>
    private static IEnumerable<List<BookLine>> Colours(List<List<BookLine>> blocks, int tune)
    {
        var head = blocks[tune][0];
        var words = head.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        int at = Array.IndexOf(words, "colours");
        if (at >= 0 && at + 1 < words.Length)
            tune = blocks.FindIndex(b => First(b[0]) == "tune" && NameOf(b[0]) == words[at + 1]);

        if (tune < 0) throw head.CreateError($"no tune is called '{words[at + 1]}' in this file");
        return blocks.Skip(tune + 1).TakeWhile(b => First(b[0]) == "colour");
    }

    private void ReadHead(BookLine head) => head.Parse(words =>
    {
        words.Next();                                       // "tune" or "colour"
        words.Next();                                       // name
        tune.ReadHead(words);
    });

    private void ReadLine(BookLine line, BookWords words)
    {
        if (words.Ahead == "part")
        {
            ReadPart(line, words);
        }
        else if (words.Ahead == "play")
        {
            words.Next();
            order = [];
            while (!words.IsAtEnd) order.Add((line, words.Next()));
        }
        else if (line.Text.Contains('|'))
        {
            if (part == null) throw new FormatException("these bars don't belong to a part");
            part.Add(line);
        }
        else
        {
            var player = Player.Read(words);
            if (!book.Has(player.Instrument))
                throw new FormatException($"no instrument is called '{player.Instrument}'");
            tune.Players[player.Name] = player;
        }
    }

    /// <summary>Starts a section. "part reply = call" starts it as a copy of the section "call".</summary>
    private void ReadPart(BookLine line, BookWords words)
    {
        words.Next();
        string name = words.Next();
        if (words.IsAtEnd)
        {
            part = new(line);
        }
        else
        {
            words.Expect("=");
            string original = words.Next();
            if (!parts.TryGetValue(original, out var found))
                throw new FormatException($"no part is called '{original}'");
            part = Part.Copy(line, found);
        }
        parts[name] = part;
    }

    /// <summary>Adds the chords, volume marks and notes of a section to the end of the tune.</summary>
    private void Write(Part part, string name)
    {
        float start = tune.Length;
        int count = part["chords"].Count;
        if (count == 0) throw part.Line.CreateError($"part {name} has no chords");
        tune.Length += count * tune.Beats;

        ReadRow("chords", (sign, at, _) =>
        {
            if (sign != "-") tune.Harmony.Add(at, new(sign, written, tune.Key));
        });
        ReadRow("loud", (sign, at, _) =>
        {
            if (sign != "-") dynamics.Add(at, sign);
        });

        foreach (var row in part.Names.Where(n => n is not ("chords" or "loud")))
        {
            if (!tune.Players.TryGetValue(row, out var player))
                throw part[row][0].Line.CreateError($"no player is called '{row}'");
            if (!tune.Notes.TryGetValue(row, out var notes)) tune.Notes[row] = notes = [];
            ReadRow(row, new Hand(player, tune.Harmony, written, tune.Key, notes).Read);
        }

        void ReadRow(string row, Action<string, float, float> read)
        {
            var bars = part[row];
            if (bars.Count > 0 && count % bars.Count != 0)
                throw bars[0].Line.CreateError($"'{row}' has {bars.Count} bars, the chords of part {name} have {count}");

            for (int b = 0; b < count && bars.Count > 0; b++)       // a row with fewer bars than the section is repeated
            {
                var bar = bars[b % bars.Count];
                bar.Line.Parse(_ => bar.Read(start + b * tune.Beats, tune.Beats, read));
            }
        }
    }
}
