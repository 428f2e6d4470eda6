using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>What lies behind a battle: three pictures that are drawn once, and between them what lives.</summary>
public sealed class Backdrop : IDisposable
{
    private readonly PaperWorld world;
    private readonly SKImage sky, land, front;

    /// <param name="left">Where the left archer stands.</param>
    /// <param name="right">Where the right archer stands.</param>
    public Backdrop(PaperWorld world, SKPoint left, SKPoint right)
    {
        this.world = world;
        sky = Keep(Scenery.Sky);
        land = Keep(Scenery.Land);
        front = Keep(p => Scenery.Front(p, left, right));
    }

    private SKImage Keep(Action<Paper> draw) => Paper.Keep(world, p =>
    {
        draw(p);
        p.Grain();
    });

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
