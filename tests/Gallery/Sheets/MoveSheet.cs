using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheets of every move in the move book, near its start, middle and end, and of aiming at different angles.</summary>
internal static class MoveSheet
{
    public static IEnumerable<Entry> Entries =>
    [
        new("moves", PaperWorld.Castle, Draw, Height),
        new("aim", PaperWorld.Castle, Aim),
    ];

    private const int Columns = 10;
    private const float Wide = (Style.W - 120f) / Columns, High = 148;

    private static readonly (string Kind, int Variant)[] all = [.. MoveBook.Game.Kinds.SelectMany(
        k => MoveBook.Game[k].Select((_, i) => (k, i + 1)))];

    public static int Height => 140 + (all.Length + Columns - 1) / Columns * (int)(High + 12) + 20;

    public static void Draw(Paper p)
    {
        Board.Title(p, "Moves", $"{all.Length} of them. Ghosts: how each begins and ends.");
        for (int i = 0; i < all.Length; i++)
        {
            var (kind, variant) = all[i];
            float x = 60 + i % Columns * Wide, y = 140 + i / Columns * (High + 12);
            Move move = MoveBook.Game[kind][variant - 1];
            float length = move.Length > 0 ? move.Length : 1;

            SKPath panel = Box(x, y, Wide - 10, High, 12);
            p.Fill(p.World.Tone(1.3f), panel);
            p.Canvas.Save();
            p.Canvas.ClipPath(panel, antialias: true);
            p.Fill(p.World.Tone(3), Box(x, y + High - 10, Wide, 10));

            using (var faint = new SKPaint { Color = SKColors.Black.WithAlpha(60) })
                foreach (var (part, shift) in new[] { (0.12f, -42), (0.85f, 42) })
                {
                    p.Canvas.SaveLayer(faint);
                    Wispling.Still(kind, Team.You, variant: variant, time: length * part).Draw(
                        p, P(x + Wide / 2 + shift, y + High - 10), 34);
                    p.Canvas.Restore();
                }

            Wispling.Still(kind, Team.You, variant: variant, time: length * 0.42f).Draw(p, P(x + Wide / 2, y + High - 10), 34);
            p.Canvas.Restore();
            p.Text($"{kind} {variant}", x + 8, y + 22, 20, p.Ink, heavy: false);
        }
    }

    public static void Aim(Paper p)
    {
        Board.Title(p, "Aiming", "From any angle and pull. The arrow points where the aim does, the string keeps its length.");
        p.Fill(p.World.Tone(1.3f), Box(60, 130, Style.W - 120, 920, Style.Round));
        for (int row = 0; row < 3; row++)
            for (int i = 0; i < 7; i++)
                Wispling.Aiming(-60 + i * 22, Team.You, pull: row / 2f).Draw(p, P(180 + i * 256, 428 + row * 304), 80);
    }
}
