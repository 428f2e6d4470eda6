using System.Text.RegularExpressions;
using Kelthorn.Engine;
using Kelthorn.Texts;
using SkiaSharp;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>Every text is there in every language, is written with letters that the game has, and fits where it stands.</summary>
public sealed partial class TextCheck : ICheck
{
    /// <summary>Their letters come from the system's fonts.</summary>
    private static readonly string[] withoutOwnLetters = ["Zh", "Ja", "Ko", "Hi"];

    private readonly string content;
    private readonly SKFont[] fonts;

    public string Name => "texts";

    public TextCheck(string content)
    {
        this.content = content;
        fonts = [Font("Wispling-Regular.ttf"), Font("Wispling-Black.ttf")];
        Typefaces.Register(Typefaces.Regular, fonts[0].Typeface);
        Typefaces.Register(Typefaces.Heavy, fonts[1].Typeface);
    }

    public IEnumerable<Problem> Problems()
    {
        var places = new TextPlaces();
        var english = new TextTable(content, "En");
        return
        [
            .. places.Problems,
            .. places.Rooms.Keys.Where(key => !english.Texts.ContainsKey(key)).Select(places.Unused),
            .. TextFamilies.Keys.Where(key => !english.Texts.ContainsKey(key)).Select(english.Missing),
            .. Enum.GetValues<LangType>().Except([LangType.None]).AsParallel().AsOrdered().SelectMany(l => Problems(new(content, $"{l}"), Localization.CultureOf(l), english, places)),
        ];
    }

    private IEnumerable<Problem> Problems(TextTable table, string tag, TextTable english, TextPlaces places)
    {
        foreach (var problem in table.Problems) yield return problem;
        foreach (string key in english.Texts.Keys.Where(key => !table.Texts.ContainsKey(key))) yield return table.Missing(key);
        foreach (var (key, (_, text)) in table.Texts)
        {
            if (!english.Texts.TryGetValue(key, out var model)) yield return table.ProblemOf(key, "is not in the English table");
            else if (!places.Rooms.TryGetValue(key, out var room)) yield return table.ProblemOf(key, "is not in tools/Content/Texts/keys.csv");
            else
            {
                bool hasOwnLetters = room.Name != "language" && !withoutOwnLetters.Contains(table.Language);
                foreach (string fault in Faults(text, model.Text, room, tag, hasOwnLetters)) yield return table.ProblemOf(key, $"{fault}: {text}");
            }
        }
    }

    private IEnumerable<string> Faults(string text, string model, Room room, string tag, bool hasOwnLetters)
    {
        if (string.IsNullOrWhiteSpace(text))
        {
            yield return "is empty";
            yield break;
        }
        bool mayBeginBlank = room.Name == "unit"; // it stands right behind a number
        if (text.Contains("  ") || text.TrimEnd() != text || (text.TrimStart() != text && !mayBeginBlank)) yield return "has a blank too many";
        if (text.Contains('\'')) yield return "has a straight apostrophe instead of ’";
        if (Numbers(text) != Numbers(model)) yield return $"has places for \"{Numbers(text)}\", English for \"{Numbers(model)}\"";
        if (Place().Replace(text, "").IndexOfAny(['{', '}']) >= 0) yield return "has braces that don't fit together";
        if (hasOwnLetters && Missing(text) is { Length: > 0 } letters) yield return $"needs {letters}, which the typeface lacks";
        if (room.Name == "letters" && text.Length != room.Letters) yield return $"needs exactly {room.Letters} letters";
        string shown = Place().Replace(text, "12");
        // Letters that this system lacks would be measured as boxes.
        if (Typefaces.CanWrite(shown.Replace("\n", "")) && !room.Holds(shown, tag)) yield return $"is too long for the room \"{room.Name}\"";
    }

    /// <summary>Where the game puts numbers and names.</summary>
    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Place();

    private static string Numbers(string text) => string.Join(" ", Place().Matches(text).Select(m => m.Value).Distinct().Order());

    private string Missing(string text) =>
        string.Concat(text.EnumerateRunes().Where(r => r.Value != '\n' && fonts.Any(f => !f.ContainsGlyph(r.Value))).Distinct());

    private SKFont Font(string file)
    {
        var typeface = SKTypeface.FromFile(Path.Combine(content, "Fonts", file));
        return new(typeface ?? throw new FileNotFoundException($"content/Fonts/{file} is no font. Write it with tools/Font."));
    }
}
