using System.Collections.Concurrent;
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheets of all items that players can collect, such as hats, bows, stickers and emoji.</summary>
internal static partial class ItemSheets
{
    public static IEnumerable<Entry> Entries =>
    [
        new("items", DrawAllItems),
        new("items-table", DrawTableExamples),
        new("items-together", DrawGroupPicture),
        new("items-heads-1", () => Heads(1, ..42)),
        new("items-heads-2", () => Heads(2, 42..77)),
        new("items-heads-3", () => Heads(3, 77..)),
        new("items-faces", Faces),
        new("items-bows", Bows),
        new("items-stickers", Stickers),
        new("items-emoji", Emoji),
    ];

    private const float SideMargin = 36;

    private static SKImage CreateSheet(string title, string note, int height, Action<Paper> draw) => Paper.Render(PaperWorld.Castle, p =>
    {
        Board.DrawTitle(p, title, note);
        draw(p);
    }, height: height);

    /// <summary>Draws a card with an empty frame for an item. Draw the item afterwards, so that it can extend beyond the frame.</summary>
    private static void DrawWindow(Paper p, float x, float y, float w, float h, int rarity, string name)
    {
        var card = Box(x, y, w, h, 18);
        CardParts.Card(p, card, Rarity.Colors[rarity], 7);
        var hole = Box(x + 7, y + 7, w - 14, h - 42, 12);
        p.Hole(p.World.Tone(1.4f), 4, hole);
        for (int i = 0; i <= rarity; i++)
            p.Fill(Rarity.Colors[rarity], Disc(P(x + 20 + i * 12, y + 20), 4));
        p.Text(name, x + w / 2, y + h - 11, 20, p.Ink, SKTextAlign.Center, heavy: false, maxWidth: w - 16);
    }

    private static readonly ConcurrentDictionary<PaperWorld, SKImage> backdrops = new();

    /// <summary>
    /// Draws a strip of the scenery that is behind the archers in a world, and then calls <paramref name="draw"/> to draw in front of it.
    /// </summary>
    private static void DrawBackdrop(Paper p, PaperWorld world, float x, float y, float w, float h, Action<Paper> draw)
    {
        SKImage backdrop = backdrops.GetOrAdd(world, w => Paper.Render(w, q => { Scenery.DrawWorld(q, DuelParts.CalmScenery); q.Grain(); }));
        var strip = Box(x, y, w, h, 12);
        p.Canvas.Save();
        p.Canvas.ClipPath(strip, antialias: true);
        p.Canvas.DrawImage(backdrop, SKRect.Create(x, 700 - h, w, h), SKRect.Create(x, y, w, h), new SKSamplingOptions(SKFilterMode.Linear));
        using var stripPaper = new Paper(p.Canvas, world);
        draw(stripPaper);
        p.Canvas.Restore();
    }

    private static readonly PaperWorld[] worlds = [PaperWorld.Castle, PaperWorld.Ice, PaperWorld.Swamp];
}
