using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheet of all arrows: icon, flight, impact, and a small view in the colours of every arena.</summary>
internal static class ArrowSheet
{
    public static IEnumerable<Entry> Entries =>
    [
        new("arrows", PaperWorld.Castle, Draw, Height),
    ];

    private const float PanelWidth = 885, PanelHeight = 226, FirstRowTop = 140, RowHeight = PanelHeight + 76;

    private static readonly (ArrowKind Kind, int Rarity, string Line)[] All =
    [
        (ArrowKind.Plain, 0, "flies true"), (ArrowKind.Fire, 1, "spreads along the ground"), (ArrowKind.Cluster, 1, "splits in the air"),
            (ArrowKind.Bomb, 1, "bursts"),
        (ArrowKind.Ice, 1, "freezes the ground"), (ArrowKind.Tesla, 2, "discharges between targets"),
            (ArrowKind.Arc, 2, "gains weight with its height"), (ArrowKind.Sword, 2, "cuts through"),
        (ArrowKind.Laser, 3, "calls a beam from the sky"), (ArrowKind.Shard, 2, "throws splinters"), (ArrowKind.Acid, 2, "throws clots"),
            (ArrowKind.Vampire, 3, "gives health back"),
        (ArrowKind.Dispel, 3, "removes effects"), (ArrowKind.Ghost, 3, "passes through things"),
    ];

    /// <summary>
    /// Top edge of the strips below the panels, in canvas units. Each strip shows all arrows in the colours of one arena.
    /// </summary>
    private static float SmallViewsTop => FirstRowTop + (All.Length + 1) / 2 * RowHeight + 36;

    private static float Height => SmallViewsTop + 330;

    public static void Draw(Paper p)
    {
        Board.DrawTitle(p, "Arrows", "The head tells the kind, by its outline. What it leaves behind has the same cut.");
        SKColor pale = p.World.Tone(0);
        for (int i = 0; i < All.Length; i++)
        {
            var (kind, rarity, line) = All[i];
            float x = 60 + i % 2 * (PanelWidth + 30), y = FirstRowTop + i / 2 * RowHeight;
            float name = p.Text(kind.ToString(), x, y + 30, 28, pale);
            p.Text(line, x + name + 14, y + 30, 23, p.World.Tone(2), heavy: false);

            var panel = Box(x, y + 46, PanelWidth, PanelHeight, Style.CornerRadius);
            p.Fill(p.World.Tone(1.3f), panel);
            p.Canvas.Save();
            p.Canvas.ClipPath(panel, antialias: true);

            SKPoint ground = P(x + 665, y + 46 + PanelHeight - 34);
            p.Cut(p.World.Tone(7), p.World.Tone(1), P(0, -1), 4, Box(x + 410, ground.Y, 600, 100, 4));
            DrawImpact(p, kind, ground);

            float t = kind == ArrowKind.Cluster ? 0.5f : 0.42f;
            Arrow.Flight flight = new(P(x - 70, y + 46 + PanelHeight - 20), P(960, -420), 620, 0);
            if (kind == ArrowKind.Arc)
                Arrow.Draw(p, flight.At(0.23f), 30, flight.Degrees(0.23f), kind, true);
            if (kind == ArrowKind.Cluster) DrawSplitArrow(p, flight, t);
            else Trail.Draw(p, kind, flight, t);
            p.Canvas.Restore();

            CardParts.Slot(p, x + 16, y + 62, 84, rarity);
            Arrow.Draw(p, P(x + 57, y + 105), 29, 45, kind, false);
        }
        DrawSmallViews(p.Canvas, SmallViewsTop);
    }

    /// <summary>Draws the three arrows of a cluster arrow after it has split, each with a trail.</summary>
    private static void DrawSplitArrow(Paper p, Arrow.Flight flight, float t)
    {
        const float splitTime = 0.3f;
        SKPoint splitSpeed = flight.Velocity + P(flight.Wind * splitTime, flight.Gravity * splitTime);
        foreach (int s in new[] { -1, 1, 0 })
        {
            var path = flight with { From = flight.At(splitTime), Velocity = splitSpeed + P(-splitSpeed.Y * s * 0.14f, splitSpeed.X * s * 0.14f) };
            p.Fill(p.Ink, Brush([.. Enumerable.Range(0, 5).Select(i => path.At(Lerp(0, t - splitTime - 0.05f, i / 4f)))], 0.5f, 2, 4));
            Arrow.Draw(p, path.At(t - splitTime), 39, path.Degrees(t - splitTime), ArrowKind.Plain, true);
        }
    }

    /// <summary>Returns the positions and sizes of a row of flames or ice spikes on flat ground. The tallest is in the centre.</summary>
    private static Foothold[] CreateFootholds(SKPoint at, float height, float heightLoss, float width) => [.. Enumerable.Range(0, 13).Select(i =>
    {
        int slot = i % 2 == 0 ? i / 2 : -(i + 1) / 2;
        return new Foothold(at + P(slot * 31.5f, 0), P(0, -1), (height - MathF.Abs(slot) * heightLoss / 6) * (slot % 2 == 0 ? 1 : 0.66f), width, slot * 7);
    })];

    private static void DrawImpact(Paper p, ArrowKind kind, SKPoint at)
    {
        void DrawStuckArrow(SKPoint point, float degrees, ArrowKind k = ArrowKind.Plain, float half = 46) =>
            Arrow.Draw(p, point - Mul(Dir(degrees), half * 0.8f), half, degrees, k, true);
        void DrawArcher(float x, Team team) => Wispling.Still("idle", team, wind: -0.4f).Draw(p, at + P(x, 0), 40);

        switch (kind)
        {
            case ArrowKind.Plain:
                DrawStuckArrow(at, -52);
                break;
            case ArrowKind.Fire:
                Impact.Flames(p, CreateFootholds(at, 118, 62, 46), -0.3f, 1);
                break;
            case ArrowKind.Cluster:
                DrawStuckArrow(at + P(-70, 0), -62, half: 37);
                DrawStuckArrow(at, -52, half: 37);
                DrawStuckArrow(at + P(70, 0), -44, half: 37);
                break;
            case ArrowKind.Bomb:
                Impact.Wave(p, at - P(0, 60), 176, 0.5f);
                Impact.Burst(p, at - P(0, 60), 88, 0.9f);
                break;
            case ArrowKind.Ice:
                Impact.Spikes(p, CreateFootholds(at, 124, 70, 41));
                break;
            case ArrowKind.Tesla:
                DrawArcher(150, Team.Rival);
                Trail.Bolt(p, at - P(60, 80), at + P(146, -100), 8, 3);
                Trail.Bolt(p, at - P(60, 80), at + P(60, 0), 5, 5);
                DrawStuckArrow(at - P(40, 60), -30, ArrowKind.Tesla);
                break;
            case ArrowKind.Arc:
                Impact.Quake(p, at, 0.8f);
                DrawStuckArrow(at, -70, ArrowKind.Arc, 56);
                break;
            case ArrowKind.Sword:
                Impact.Halves(p, at - P(20, 66), 12, 9, () => Obstacles.Crate(p, at - P(20, 66), 52));
                DrawStuckArrow(at + P(190, -86), 8, ArrowKind.Sword);
                break;
            case ArrowKind.Laser:
                Impact.Beam(p, at, 92, at.Y - 400);
                break;
            case ArrowKind.Shard:
                for (int turn = 8; turn <= 172; turn += 16) Impact.Needle(p, at + Mul(Dir(turn), 150), turn, 85);
                break;
            case ArrowKind.Acid:
                Impact.Puddle(p, at, 92);
                for (int i = 0; i < 7; i++)
                {
                    SKPoint offset = P((i - 3) * 62, -330 + MathF.Abs(i - 3) * 46 - i % 2 * 50);
                    Impact.AcidDrop(p, at + Mul(offset, 0.63f) + P(0, 119), offset + P(0, 378), i % 2 == 0 ? 15 : 10);
                }
                break;
            case ArrowKind.Vampire:
                DrawArcher(150, Team.Rival);
                Impact.Drain(p, at + P(130, -80), at + P(-200, -60), 0.5f, Team.You);
                break;
            case ArrowKind.Dispel:
                DrawArcher(0, Team.You);
                Impact.Sweep(p, at - P(0, 66), 118, 0.7f, Element.Fire.Middle, Element.Ice.Middle, Element.Acid.Middle);
                break;
            case ArrowKind.Ghost:
                Obstacles.Crate(p, at - P(20, 56), 52);
                p.Canvas.Save();
                p.Canvas.ClipRect(new(at.X + 33, 0, Style.W, Height), antialias: true);
                DrawStuckArrow(at + P(92, -60), -4, ArrowKind.Ghost, 60);
                p.Canvas.Restore();
                using (var faint = new SKPaint { Color = SKColors.White.WithAlpha(120) }) // the part inside the crate is translucent
                {
                    p.Canvas.Save();
                    p.Canvas.ClipRect(new(0, 0, at.X + 33, Height), antialias: true);
                    p.Canvas.SaveLayer(faint);
                    DrawStuckArrow(at + P(92, -60), -4, ArrowKind.Ghost, 60);
                    p.Canvas.Restore();
                    p.Canvas.Restore();
                }
                break;
        }
    }

    private static void DrawSmallViews(SKCanvas canvas, float top)
    {
        const float left = 150;
        var kinds = Enum.GetValues<ArrowKind>();
        for (int row = 0; row < 6; row++)
        {
            using var p = new Paper(canvas, PaperWorld.Arenas[row]);
            float x = 60 + row % 2 * 915, y = top + row / 2 * 100;
            p.Fill(p.World.Tone(1.6f), Box(x, y, 885, 84, 14));
            p.Text(p.World.Name, x + 16, y + 51, 23, p.Ink);
            for (int i = 0; i < kinds.Length; i++)
                Arrow.Draw(p, P(x + left + i * (PanelWidth - left - 46) / (kinds.Length - 1), y + 42), 20, 45, kinds[i], true);
        }
    }
}
