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
    /// <summary>Languages displayed in system fonts, because the game's own fonts don't contain their characters.</summary>
    private static readonly string[] systemFontLanguages = ["Zh", "Ja", "Ko", "Hi"];

    private readonly string content;
    private readonly SKFont[] fonts;

    public string Name => "texts";

    public TextCheck(string content)
    {
        this.content = content;
        fonts = [LoadFont("Wispling-Regular.ttf"), LoadFont("Wispling-Black.ttf")];
        Typefaces.Register(Typefaces.Regular, fonts[0].Typeface);
        Typefaces.Register(Typefaces.Heavy, fonts[1].Typeface);
    }

    public IEnumerable<Problem> Problems()
    {
        var textRooms = new TextRooms();
        var english = new TextTable(content, "En");
        var languages = Enum.GetValues<LangType>().Except([LangType.None]);
        return
        [
            .. textRooms.Problems,
            .. textRooms.ByKey.Keys.Where(key => !english.Texts.ContainsKey(key)).Select(textRooms.CreateUnusedKeyProblem),
            .. TextFamilies.Keys.Where(key => !english.Texts.ContainsKey(key)).Select(english.CreateMissingProblem),
            .. languages.AsParallel().AsOrdered()
                .SelectMany(language => Problems(new(content, $"{language}"), Localization.GetCultureName(language), english, textRooms)),
        ];
    }

    private IEnumerable<Problem> Problems(TextTable table, string tag, TextTable english, TextRooms textRooms)
    {
        foreach (var problem in table.Problems) yield return problem;
        foreach (string key in english.Texts.Keys.Where(key => !table.Texts.ContainsKey(key))) yield return table.CreateMissingProblem(key);
        foreach (var (key, (_, text)) in table.Texts)
        {
            if (!english.Texts.TryGetValue(key, out var model))
            {
                yield return table.CreateProblem(key, "is not in the English table");
                continue;
            }
            if (!textRooms.ByKey.TryGetValue(key, out var room))
            {
                yield return table.CreateProblem(key, "is not in tools/Content/Texts/keys.csv");
                continue;
            }

            bool usesGameFonts = room.Name != "language" && !systemFontLanguages.Contains(table.Language);
            foreach (string fault in FindErrors(text, model.Text, room, tag, usesGameFonts)) yield return table.CreateProblem(key, $"{fault}: {text}");
        }
    }

    /// <summary>Returns a description of each problem found in a text.</summary>
    /// <param name="text">The text to check.</param>
    /// <param name="englishText">The English text with the same key.</param>
    /// <param name="room">Space available for the text on the screen.</param>
    /// <param name="tag">Language tag of the text, such as "de".</param>
    /// <param name="usesGameFonts">Whether the text is displayed in the game's own fonts.</param>
    private IEnumerable<string> FindErrors(string text, string englishText, Room room, string tag, bool usesGameFonts)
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
        if (GetPlaceholders(text) != GetPlaceholders(englishText))
            yield return $"has the placeholders \"{GetPlaceholders(text)}\", but English has \"{GetPlaceholders(englishText)}\"";
        if (PlaceholderPattern().Replace(text, "").IndexOfAny(['{', '}']) >= 0)
            yield return "has braces that don't match";
        if (usesGameFonts && GetMissingCharacters(text) is { Length: > 0 } letters)
            yield return $"needs {letters}, which the game's fonts don't contain";
        if (room.Name == "letters" && text.Length != room.MaxLength)
            yield return $"needs exactly {room.MaxLength} letters";

        // Characters that no available font contains would be measured as placeholder boxes.
        string filledIn = PlaceholderPattern().Replace(text, "12");
        bool canBeMeasured = Typefaces.CanWrite(filledIn.Replace("\n", ""));
        if (canBeMeasured && !room.Fits(filledIn, tag)) yield return $"is too long for the room \"{room.Name}\"";
    }

    /// <summary>Matches placeholders, such as {0}, which the game replaces with numbers and names.</summary>
    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex PlaceholderPattern();

    /// <summary>Returns the placeholders in a text, sorted and without duplicates.</summary>
    private static string GetPlaceholders(string text) => string.Join(" ", PlaceholderPattern().Matches(text).Select(m => m.Value).Distinct().Order());

    /// <summary>Returns the characters of a text that are missing from at least one of the game's fonts.</summary>
    private string GetMissingCharacters(string text) =>
        string.Concat(text.EnumerateRunes().Where(r => r.Value != '\n' && fonts.Any(f => !f.ContainsGlyph(r.Value))).Distinct());

    private SKFont LoadFont(string file)
    {
        var typeface = SKTypeface.FromFile(Path.Combine(content, "Fonts", file));
        return new(typeface ?? throw new FileNotFoundException($"content/Fonts/{file} isn't a valid font. Create it with tools/Font."));
    }
}
