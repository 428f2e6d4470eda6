using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>
/// Reference sheet of the visitors: creatures and objects that sometimes appear in the scenery behind a battle, such as seals and balloons.
/// Shows each at five moments.
/// </summary>
internal static class VisitorSheet
{
    public static IEnumerable<Entry> Entries => [new("visitors", PaperWorld.Castle, Draw, Height)];

    private const int Moments = 5;
    private const float RowHeight = 240, Height = 150 + 17 * RowHeight;

    private static readonly SKSamplingOptions sampling = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    private static void Draw(Paper p)
    {
        Board.DrawTitle(p, "Visitors", "They show up now and then, and after a shot at the head.");
        SKPoint river = P(1180, 890), deck = P(300, 772);
        (string Name, PaperWorld World, Depth Layer, SKPoint At, Action<Paper, float> Draw)[] rows =
        [
            ("Balloon", PaperWorld.Castle, Depth.Landmark, P(420, 800), (q, t) => Visitors.Balloon(q, P(420, 770), t)),
            ("Caged monster", PaperWorld.Castle, Depth.Landmark, P(1044, 760), Visitors.CagedMonster),
            ("Firework", PaperWorld.Castle, Depth.Nearest, P(420, 560), (q, t) => Visitors.Firework(q, P(420, 560), t)),
            ("Seal", PaperWorld.Ice, Depth.Middle, P(1220, 850), (q, t) => Visitors.Seal(q, P(1220, 866), t * 8, t, t > 0.6f ? 1 : 0)),
            ("Penguin", PaperWorld.Ice, Depth.Nearest, P(300, 720), (q, t) => Visitors.Judge(q, deck, t, JudgeKind.Penguin)),
            ("Crow", PaperWorld.Swamp, Depth.Landmark, P(840, 660), (q, t) => Visitors.Crow(q, P(814, 661), t, MathF.Sin(t * 3), t > 0.5f)),
            ("Lake monster", PaperWorld.Swamp, Depth.Middle, river, (q, t) => Visitors.LakeMonster(q, river, t)),
            ("Its child", PaperWorld.Swamp, Depth.Nearest, P(300, 720), (q, t) => Visitors.Judge(q, deck, t, JudgeKind.Monster)),
            ("Dragon", PaperWorld.Volcano, Depth.Sky, P(1400, 620), (q, t) => DrawDragon(q, new(-1, DragonTrick.Dive, 1400, 590), t)),
            ("Its loop", PaperWorld.Volcano, Depth.Sky, P(560, 610), (q, t) => DrawDragon(q, new(1, DragonTrick.Loop, 560, 690), t)),
            ("Its roll", PaperWorld.Volcano, Depth.Sky, P(1400, 620), (q, t) => DrawDragon(q, new(-1, DragonTrick.Roll, 1400, 590), t)),
            ("Its child", PaperWorld.Volcano, Depth.Nearest, P(300, 720), (q, t) => Visitors.Judge(q, deck, t, JudgeKind.Dragon)),
            ("Submarine", PaperWorld.Jungle, Depth.Middle, river, (q, t) => Visitors.Submarine(q, river, t)),
            ("Sponge", PaperWorld.Jungle, Depth.Middle, river, (q, t) => Visitors.Sponge(q, river, t)),
            ("Deep one", PaperWorld.Jungle, Depth.Middle, river, (q, t) => Visitors.DeepOne(q, river, t)),
            ("Fish", PaperWorld.Jungle, Depth.Nearest, P(300, 720), (q, t) => Visitors.Judge(q, deck, t, JudgeKind.Fish)),
            ("Saucer", PaperWorld.Training, Depth.Sky, P(960, 520), Visitors.Saucer),
        ];

        for (int i = 0; i < rows.Length; i++)
            for (int k = 0; k < Moments; k++)
            {
                var (name, world, layer, at, draw) = rows[i];
                float t = (k + 0.6f) / Moments;
                using SKImage picture = Paper.Render(world, q => Scenery.DrawWorld(q, new(3, 0.2f), depth =>
                {
                    if (depth == layer)
                        draw(q, t);
                }));

                SKRect target = SKRect.Create(60 + k * 362, 140 + i * RowHeight, 350, RowHeight - 12);
                float scale = layer == Depth.Sky ? 1.6f : 1; // these visitors need more space
                SKRect source = name == "Saucer"
                    ? SKRect.Create(0, 260, 1920, 1250)     // the saucer crosses the whole sky
                    : SKRect.Create(at.X - 175 * scale, at.Y - 130 * scale, 350 * scale, (RowHeight - 12) * scale);
                p.Canvas.DrawImage(picture, source, target, sampling);
                if (k == 0)
                    p.Text(name, target.Left + 12, target.Top + 30, 23, world.Ink);
            }
    }

    /// <summary>Draws a dragon during its special move. <paramref name="progress"/> is the progress of this move, from 0 to 1.</summary>
    private static void DrawDragon(Paper p, DragonFlight flight, float progress) =>
        flight.Draw(p, flight.TrickMiddle + (progress - 0.5f) * flight.TrickTime);
}
