using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>
/// Reference sheet with a name, a button and a sentence in every language. If boxes appear instead of letters, the system has no font for
/// that language.
/// </summary>
internal static class LanguageSheet
{
    public static IEnumerable<Entry> Entries => [new("languages", PaperWorld.Camp, All)];

    private static void All(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(7));
        p.Grain();
        string before = Typefaces.Language;
        foreach (var (i, language) in Enum.GetValues<LangType>().Except([LangType.None]).Index())
        {
            Typefaces.Language = Localization.CultureOf(language);
            Card(p, Style.Side + i % 4 * 466, Style.Top + i / 4 * 260, Texts(language));
        }
        Typefaces.Language = before;
    }

    private static void Card(Paper p, float x, float y, Dictionary<string, string> texts)
    {
        CardParts.Card(p, Box(x, y, 450, 234, Style.Round), p.World.Tone(3.4f));
        p.Text(texts["lbl_wardrobe"], x + 24, y + 58, 40, p.Ink, room: 230);
        CardParts.Card(p, Box(x + 274, y + 16, 156, Style.Touch, Style.Round), Style.GoldDark, face: Style.Gold);
        p.Text(texts["lbl_play"], x + 352, y + 62, 28, p.Ink, SKTextAlign.Center, room: 128);
        foreach (var (i, line) in Letters.Wrap(texts["lbl_hint_11"], 23, 402, heavy: false).Index())
            p.Text(line, x + 24, y + 130 + i * 31, 23, p.Ink, heavy: false);
    }

    private static Dictionary<string, string> Texts(LangType language) =>
        File.ReadLines(Path.Combine(LookContent.Root, "Localization", $"Localization_table - {language}.csv"))
            .Select(line => line.Split(',', 2))
            .Where(cells => cells.Length == 2)
            .ToDictionary(cells => cells[0], cells => cells[1].Trim('"'));
}
