using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Gallery.Sheets;

/// <summary>
/// Reference sheet of the splashes that appear when an arrow falls out of the level. Shows each arena's splash at five moments.
/// </summary>
internal static class SplashSheet
{
    public static IEnumerable<Entry> Entries => [new("splashes", PaperWorld.Castle, Draw, Height)];

    private const int Moments = 5;
    private const float RowHeight = 290, Height = 150 + 6 * RowHeight;

    private static void Draw(Paper p)
    {
        Board.DrawTitle(p, "Splashes", "A lost arrow goes down below the picture. Something of the world jumps up.");
        for (int i = 0; i < 6; i++)
            for (int k = 0; k < Moments; k++)
            {
                var target = SKRect.Create(60 + k * 362, 140 + i * RowHeight, 350, RowHeight - 12);
                using SKImage picture = Paper.Render(PaperWorld.Arenas[i], q =>
                {
                    Scenery.DrawArena(q, new(3, 0.2f), WorldSheets.LeftArcher, WorldSheets.RightArcher);
                    q.Canvas.Translate(960, 1080);
                    q.World.Scenery.DrawSplash(q, (k + 0.6f) / Moments);
                });
                var source = SKRect.Create(960 - target.Width / 2, 1080 - target.Height, target.Width, target.Height);
                p.Canvas.DrawImage(picture, source, target, SKSamplingOptions.Default);
            }
    }
}
