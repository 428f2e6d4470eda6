using System.Text.RegularExpressions;
using Kelthorn.Engine;
using Kelthorn.Texts;
using SkiaSharp;

namespace Kelthorn.Tools.Content.Texts;

/// <summary>
/// Checks that every text exists in all languages, only uses characters that the game's fonts contain, and fits on the screen.
/// </summary>
public sealed partial class TextCheck : ICheck
{
    /// <summary>Languages that are displayed in system fonts, because the game's own fonts don't contain their characters.</summary>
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
        var languages = Enum.GetValues<LangType>().Except([LangType.None]);
        return
        [
            .. places.Problems,
            .. places.Rooms.Keys.Where(key => !english.Texts.ContainsKey(key)).Select(places.Unused),
            .. TextFamilies.Keys.Where(key => !english.Texts.ContainsKey(key)).Select(english.Missing),
            .. languages.AsParallel().AsOrdered()
                .SelectMany(language => Problems(new(content, $"{language}"), Localization.CultureOf(language), english, places)),
        ];
    }

    private IEnumerable<Problem> Problems(TextTable table, string tag, TextTable english, TextPlaces places)
    {
        foreach (var problem in table.Problems) yield return problem;
        foreach (string key in english.Texts.Keys.Where(key => !table.Texts.ContainsKey(key))) yield return table.Missing(key);
        foreach (var (key, (_, text)) in table.Texts)
        {
            if (!english.Texts.TryGetValue(key, out var model))
            {
                yield return table.ProblemOf(key, "is not in the English table");
                continue;
            }
            if (!places.Rooms.TryGetValue(key, out var room))
            {
                yield return table.ProblemOf(key, "is not in tools/Content/Texts/keys.csv");
                continue;
            }

            bool hasOwnLetters = room.Name != "language" && !withoutOwnLetters.Contains(table.Language);
            foreach (string fault in Faults(text, model.Text, room, tag, hasOwnLetters)) yield return table.ProblemOf(key, $"{fault}: {text}");
        }
    }

    /// <summary>Returns a description of each problem with a text.</summary>
    /// <param name="text">The text to check.</param>
    /// <param name="model">The English text with the same key.</param>
    /// <param name="room">The space that the text has on the screen.</param>
    /// <param name="tag">Language tag of the text, such as "de".</param>
    /// <param name="hasOwnLetters">Whether the text is displayed in the game's own fonts.</param>
    private IEnumerable<string> Faults(string text, string model, Room room, string tag, bool hasOwnLetters)
    {
        if (string.IsNullOrWhiteSpace(text))
        {
            yield return "is empty";
            yield break;
        }

        bool mayStartWithSpace = room.Name == "unit"; // units directly follow a number
        bool hasExtraSpace = text.Contains("  ") || text.TrimEnd() != text || (text.TrimStart() != text && !mayStartWithSpace);
        if (hasExtraSpace) yield return "has an extra space";
        if (text.Contains('\'')) yield return "has a straight apostrophe instead of ’";
        if (Numbers(text) != Numbers(model)) yield return $"has the placeholders \"{Numbers(text)}\", but English has \"{Numbers(model)}\"";
        if (Place().Replace(text, "").IndexOfAny(['{', '}']) >= 0) yield return "has braces that don't match";
        if (hasOwnLetters && Missing(text) is { Length: > 0 } letters) yield return $"needs {letters}, which the game's fonts don't contain";
        if (room.Name == "letters" && text.Length != room.Letters) yield return $"needs exactly {room.Letters} letters";

        // If no font on this computer has the characters, they would be measured as boxes.
        string filledIn = Place().Replace(text, "12");
        bool canBeMeasured = Typefaces.CanWrite(filledIn.Replace("\n", ""));
        if (canBeMeasured && !room.Holds(filledIn, tag)) yield return $"is too long for the room \"{room.Name}\"";
    }

    /// <summary>Matches placeholders, such as {0}, which the game replaces with numbers and names.</summary>
    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Place();

    /// <summary>Returns the placeholders in a text, sorted and without duplicates.</summary>
    private static string Numbers(string text) => string.Join(" ", Place().Matches(text).Select(m => m.Value).Distinct().Order());

    /// <summary>Returns the characters of a text that at least one of the game's fonts doesn't contain.</summary>
    private string Missing(string text) =>
        string.Concat(text.EnumerateRunes().Where(r => r.Value != '\n' && fonts.Any(f => !f.ContainsGlyph(r.Value))).Distinct());

    private SKFont Font(string file)
    {
        var typeface = SKTypeface.FromFile(Path.Combine(content, "Fonts", file));
        return new(typeface ?? throw new FileNotFoundException($"content/Fonts/{file} isn't a valid font. Create it with tools/Font."));
    }
}
