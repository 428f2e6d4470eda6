using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// Moves a world's clouds across the picture of its sky. They come out from behind a paper sheet of the sky and disappear behind it again.
/// Only the areas around the clouds are redrawn every frame, from pictures painted in advance.
/// </summary>
internal sealed class CloudMover : IDisposable
{
    /// <summary>
    /// Number of pictures of each cloud, each painted a fraction of a pixel further to the right. Pictures snap to whole pixels, so a slow
    /// cloud with a single picture would visibly jerk.
    /// </summary>
    private const int StepsPerPixel = 4;

    private readonly IReadOnlyList<Cloud> clouds;
    private readonly PreparedPicture skyBehind, skyInFront;
    private readonly PreparedPicture[][] cloudPictures;
    private readonly PreparedPicture[] allPictures;

    /// <summary>Creates the pictures for a world that has clouds.</summary>
    /// <param name="world">The world.</param>
    /// <param name="bounds">Area covered by the picture of the sky, in canvas units.</param>
    public CloudMover(PaperWorld world, SKRect bounds)
    {
        clouds = world.Scenery.Clouds;
        var strip = clouds.Select(static cloud => cloud.GetArea(0)).Aggregate(SKRect.Union);
        (strip.Left, strip.Right) = (bounds.Left, bounds.Right);

        skyBehind = CreateSkyPicture(Scenery.DrawBehindClouds);
        skyInFront = CreateSkyPicture(Scenery.DrawInFrontOfClouds);
        cloudPictures = [.. clouds.Select(cloud => CreateCloudPictures(world, cloud))];
        allPictures = [skyBehind, skyInFront, .. cloudPictures.SelectMany(static pictures => pictures)];

        // These pictures have the same bounds as the sky, so their pixels match exactly. Only the strip with the clouds takes up memory.
        PreparedPicture CreateSkyPicture(Action<Paper> draw) => PaperPicture.Create(world, bounds, paper =>
        {
            paper.Canvas.ClipRect(strip);
            draw(paper);
        });
    }

    /// <summary>Starts painting the pictures on other threads.</summary>
    /// <param name="scale">Number of pixels per canvas unit.</param>
    public void Prepare(float scale)
    {
        foreach (var picture in allPictures) picture.Prepare(scale);
    }

    /// <summary>Draws the clouds on top of the sky, at their positions at the given time in seconds.</summary>
    public void Draw(SKCanvas canvas, float time)
    {
        for (int i = 0; i < clouds.Count; i++)
        {
            var area = clouds[i].GetArea(time);
            if (canvas.QuickReject(area)) continue;

            canvas.Save();
            canvas.ClipRect(area);
            skyBehind.Draw(canvas);
            DrawCloud(canvas, cloudPictures[i], clouds[i].GetArea(0).Left, area.Left);
            skyInFront.Draw(canvas);
            canvas.Restore();
        }
    }

    public void Dispose()
    {
        foreach (var picture in allPictures) picture.Dispose();
    }

    private static PreparedPicture[] CreateCloudPictures(PaperWorld world, Cloud cloud) =>
    [
        .. Enumerable.Range(0, StepsPerPixel).Select(step => PaperPicture.Create(world, cloud.GetArea(0), paper =>
        {
            paper.Canvas.Translate(step / (StepsPerPixel * paper.Canvas.TotalMatrix.ScaleX), 0);
            Scenery.DrawCloud(paper, cloud, 0);
        })),
    ];

    /// <summary>Draws a cloud with the picture that comes closest to its exact position.</summary>
    /// <param name="canvas">Canvas to draw on.</param>
    /// <param name="pictures">Pictures of the cloud.</param>
    /// <param name="paintedLeft">Left edge of the cloud's area in the pictures, in canvas units.</param>
    /// <param name="left">Left edge of the cloud's current area, in canvas units.</param>
    private static void DrawCloud(SKCanvas canvas, PreparedPicture[] pictures, float paintedLeft, float left)
    {
        var matrix = canvas.TotalMatrix;
        int steps = (int)MathF.Round(matrix.MapPoint(left, 0).X * StepsPerPixel);
        int pixel = (int)MathF.Floor((float)steps / StepsPerPixel);

        canvas.Save();
        canvas.Translate((pixel - matrix.TransX) / matrix.ScaleX - paintedLeft, 0);
        pictures[steps - pixel * StepsPerPixel].Draw(canvas);
        canvas.Restore();
    }
}
