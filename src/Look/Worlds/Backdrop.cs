using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>What lies behind a battle: three pictures that are drawn once, and between them what lives.</summary>
public sealed class Backdrop(PaperWorld world, SKPoint left, SKPoint right) : IDisposable
{
    private readonly SKImage
        sky = Keep(world, Scenery.Sky),
        land = Keep(world, p => { foreach (Sheet sheet in world.Scenery.Land()) Scenery.Lay(p, sheet); }),
        front = Keep(world, p => Scenery.Front(p, left, right));

    private static SKImage Keep(PaperWorld world, Action<Paper> draw) => Paper.Keep(world, p => { draw(p); p.Grain(); });

    public void Draw(Paper p, Moment m)
    {
        p.Canvas.DrawImage(sky, 0, 0, SKSamplingOptions.Default);
        Scenery.Far(p, m);
        p.Canvas.DrawImage(land, 0, 0, SKSamplingOptions.Default);
        world.Scenery.Before(p, m);
        p.Canvas.DrawImage(front, 0, 0, SKSamplingOptions.Default);
    }

    public void Dispose()
    {
        sky.Dispose();
        land.Dispose();
        front.Dispose();
    }
}
