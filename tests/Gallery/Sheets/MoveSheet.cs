using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>
/// The book of moves: every variant of every kind at its start, in its middle and near its end; and aiming at every angle.
/// </summary>
internal static class MoveSheet
{
    public static IEnumerable<Entry> Entries =>
    [
        new("moves", PaperWorld.Castle, Draw, Height),
        new("aim", PaperWorld.Castle, Aim),
        new("ragdoll", PaperWorld.Castle, Fall),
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

    /// <summary>Struck, he falls as a ragdoll for 1.5 s; then he gets up from wherever he lies.</summary>
    public static void Fall(Paper p)
    {
        Board.Title(p, "Ragdoll", "A frame every 0.17 s. He falls by himself, and the book takes him back from any pose.");
        p.Fill(p.World.Tone(1.3f), Box(60, 130, Style.W - 120, 920, Style.Round));
        Wispling archer = Wispling.Still("idle", Team.You);
        Joints start = archer.Motion.Joints;
        var body = new Ragdoll(start, start, new(-420, 260));
        for (int frame = 0; frame <= 130; frame++)
        {
            bool falling = frame < 90;
            Joints joints = falling ? body.Step(1 / 60f) : default;
            if (frame == 89)
            {
                archer.Motion.TakeOver(joints);
                archer.Motion.Play("rise");
            }
            archer.Step(1 / 60f, 0, falling ? joints : null);
            if (frame % 10 == 0)
                archer.Draw(p, P(300 + frame / 10 % 7 * 220, 520 + frame / 70 * 440), 76);
        }
    }
}
