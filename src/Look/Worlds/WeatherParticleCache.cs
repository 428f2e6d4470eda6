using System.Collections.Concurrent;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Caches images of a world's weather particles in a few sizes and rotations. Hundreds of particles are drawn every frame, and drawing
/// small images at whole pixels is ten times faster than any alternative.
/// </summary>
internal sealed class WeatherParticleCache(PaperWorld world)
{
    private const int SizeCount = 6, RotationCount = 30, WindSteps = 24;

    /// <summary>Maximum number of cached images. The cache is cleared when it exceeds this limit.</summary>
    private const int MaxCached = 1500;

    private readonly ConcurrentDictionary<(int Size, int Turn, int Wind, float Scale), (SKImage Image, SKPoint Corner)> pictures = new();
    private readonly WeatherParameters air = world.Scenery.Weather;

    /// <summary>Draws a particle from the cache, after adding its image if necessary.</summary>
    /// <param name="canvas">Canvas without a transformation, so its units are pixels.</param>
    /// <param name="matrix">Converts canvas units to pixels. It must not contain a rotation.</param>
    /// <param name="at">Centre of the particle, in canvas units.</param>
    /// <param name="size">Size of the particle, in canvas units.</param>
    /// <param name="turn">Rotation in degrees. Ignored for particles that point in their flight direction.</param>
    /// <param name="wind">Wind from -1 (full wind to the left) to 1 (full wind to the right).</param>
    public void Draw(SKCanvas canvas, in SKMatrix matrix, SKPoint at, float size, float turn, float wind)
    {
        bool dependsOnWind = air.Spin == 0 || air.TrailLength > 0;
        int sizeStep = Math.Clamp((int)MathF.Round(size / air.MaxSize * SizeCount), 1, SizeCount);
        int rotationStep = air.Spin == 0 ? 0 : (int)(turn / 360 * RotationCount % RotationCount + RotationCount) % (RotationCount / air.Sides);
        var key = (sizeStep, rotationStep, dependsOnWind ? (int)MathF.Round(wind * WindSteps) : 0, MathF.Max(0.01f, MathF.Round(matrix.ScaleX, 2)));
        if (pictures.Count > MaxCached)
            pictures.Clear();

        var (image, corner) = pictures.GetOrAdd(key, Paint);
        SKPoint position = matrix.MapPoint(at) + corner;
        canvas.DrawImage(image, MathF.Round(position.X), MathF.Round(position.Y), SKSamplingOptions.Default);
    }

    /// <summary>
    /// Renders a particle image for the cache. Also returns the offset from the particle's centre to the image's top left corner, in
    /// pixels.
    /// </summary>
    private (SKImage, SKPoint) Paint((int Size, int Turn, int Wind, float Scale) key)
    {
        float size = key.Size * air.MaxSize / SizeCount;
        SKPoint velocity = P((float)key.Wind / WindSteps * air.FullWindSpeed, air.FallSpeed);
        SKPoint tail = Mul(velocity, air.Spin == 0 ? -4.2f * size / velocity.Length : -size * air.TrailLength);
        SKRect bounds = new(MathF.Min(0, tail.X), MathF.Min(0, tail.Y), MathF.Max(0, tail.X), MathF.Max(0, tail.Y));
        float reach = size * (air.TrailLength > 0 ? 0.8f : 1.5f);
        bounds.Inflate(reach, reach);

        using var surface = SKSurface.Create(new SKImageInfo((int)MathF.Ceiling(bounds.Width * key.Scale), (int)MathF.Ceiling(bounds.Height * key.Scale)));
        using var paper = new Paper(surface.Canvas, world);
        surface.Canvas.Scale(key.Scale);
        surface.Canvas.Translate(-bounds.Left, -bounds.Top);

        if (air.TrailLength > 0)
            paper.Line(default, tail, size * 0.24f, SKColors.White.WithAlpha(120));
        float turn = air.Spin == 0 ? -MathF.Atan2(velocity.X, velocity.Y) * 180 / MathF.PI : key.Turn * 360f / RotationCount;
        world.Scenery.DrawWeatherParticle(paper, default, size, turn);
        return (surface.Snapshot(), Mul(new(bounds.Left, bounds.Top), key.Scale));
    }
}
