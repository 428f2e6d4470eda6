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
    public static IEnumerable<Entry> Entries => [new("languages", PaperWorld.Camp, Draw)];

    private static void Draw(Paper p)
    {
        p.Canvas.Clear(p.World.Tone(7));
        p.Grain();
        string previousLanguage = Typefaces.Language;
        foreach (var (i, language) in Enum.GetValues<LangType>().Except([LangType.None]).Index())
        {
            Typefaces.Language = Localization.GetCultureName(language);
            DrawCard(p, Style.SideMargin + i % 4 * 466, Style.TopMargin + i / 4 * 260, ReadTexts(language));
        }
        Typefaces.Language = previousLanguage;
    }

    private static void DrawCard(Paper p, float x, float y, Dictionary<string, string> texts)
    {
        CardParts.Card(p, Box(x, y, 450, 234, Style.CornerRadius), p.World.Tone(3.4f));
        p.Text(texts["lbl_wardrobe"], x + 24, y + 58, 40, p.Ink, maxWidth: 230);
        CardParts.Card(p, Box(x + 274, y + 16, 156, Style.MinTouchSize, Style.CornerRadius), Style.GoldDark, faceColor: Style.Gold);
        p.Text(texts["lbl_play"], x + 352, y + 62, 28, p.Ink, SKTextAlign.Center, maxWidth: 128);
        foreach (var (i, line) in Letters.Wrap(texts["lbl_hint_11"], 23, 402, heavy: false).Index())
            p.Text(line, x + 24, y + 130 + i * 31, 23, p.Ink, heavy: false);
    }

    private static Dictionary<string, string> ReadTexts(LangType language) =>
        File.ReadLines(Path.Combine(LookContent.Root, "Localization", $"Localization_table - {language}.csv"))
            .Select(line => line.Split(',', 2))
            .Where(cells => cells.Length == 2)
            .ToDictionary(cells => cells[0], cells => cells[1].Trim('"'));
}
