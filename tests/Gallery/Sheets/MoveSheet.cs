using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheets of all archer animations, each near its start, middle and end, and of aiming at different angles.</summary>
internal static class MoveSheet
{
    public static IEnumerable<Entry> Entries =>
    [
        new("moves", PaperWorld.Castle, Draw, Height),
        new("aim", PaperWorld.Castle, Aim),
    ];

    private const int Columns = 10;
    private const float PanelWidth = (Style.W - 120f) / Columns, PanelHeight = 148;

    private static readonly (string Kind, int Variant)[] allMoves = [.. MoveBook.Game.Kinds.SelectMany(
        k => MoveBook.Game[k].Select((_, i) => (k, i + 1)))];

    public static int Height => 140 + (allMoves.Length + Columns - 1) / Columns * (int)(PanelHeight + 12) + 20;

    public static void Draw(Paper p)
    {
        Board.DrawTitle(p, "Moves", $"{allMoves.Length} of them. Ghosts: how each begins and ends.");
        for (int i = 0; i < allMoves.Length; i++)
        {
            var (kind, variant) = allMoves[i];
            float x = 60 + i % Columns * PanelWidth, y = 140 + i / Columns * (PanelHeight + 12);
            Move move = MoveBook.Game[kind][variant - 1];
            float length = move.Length > 0 ? move.Length : 1;

            SKPath panel = Box(x, y, PanelWidth - 10, PanelHeight, 12);
            p.Fill(p.World.Tone(1.3f), panel);
            p.Canvas.Save();
            p.Canvas.ClipPath(panel, antialias: true);
            p.Fill(p.World.Tone(3), Box(x, y + PanelHeight - 10, PanelWidth, 10));

            using (var faint = new SKPaint { Color = SKColors.Black.WithAlpha(60) })
                foreach (var (progress, offset) in new[] { (0.12f, -42), (0.85f, 42) })
                {
                    p.Canvas.SaveLayer(faint);
                    Wispling.Still(kind, Team.You, variant: variant, seconds: length * progress).Draw(
                        p, P(x + PanelWidth / 2 + offset, y + PanelHeight - 10), 34);
                    p.Canvas.Restore();
                }

            Wispling.Still(kind, Team.You, variant: variant, seconds: length * 0.42f).Draw(p, P(x + PanelWidth / 2, y + PanelHeight - 10), 34);
            p.Canvas.Restore();
            p.Text($"{kind} {variant}", x + 8, y + 22, 20, p.Ink, heavy: false);
        }
    }

    public static void Aim(Paper p)
    {
        Board.DrawTitle(p, "Aiming", "From any angle and pull. The arrow points where the aim does, the string keeps its length.");
        p.Fill(p.World.Tone(1.3f), Box(60, 130, Style.W - 120, 920, Style.CornerRadius));
        for (int row = 0; row < 3; row++)
            for (int i = 0; i < 7; i++)
                Wispling.Aiming(-60 + i * 22, Team.You, pull: row / 2f).Draw(p, P(180 + i * 256, 428 + row * 304), 80);
    }
}
