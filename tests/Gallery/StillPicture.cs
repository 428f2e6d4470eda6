/*
 * Draws one image centred in the window, as large as fits with its proportions kept, measuring the
 * window again on each draw; it owns the image and disposes it when destroyed.
 */
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Gallery;

/// <summary>Shows an image, scaled to fit the window.</summary>
internal sealed class StillPicture(SKImage image) : Component, IScreenLayer
{
    public SortingLayer SortingLayer => SortingLayer.Default;

    public int SortingOrder => 0;

    public void Draw(SKCanvas canvas)
    {
        var window = new SKRect(0, 0, Stage.Screen.Width, Stage.Screen.Height);
        canvas.DrawImage(image, window.AspectFit(new(image.Width, image.Height)), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
    }

    protected override void OnDestroyed() => image.Dispose();
}
