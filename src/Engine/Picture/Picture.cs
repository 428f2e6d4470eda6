using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>What a stage shows: the world as its cameras see it, and over it the screen layers.</summary>
public sealed class Picture
{
    private readonly List<IScreenLayer> screenLayers = [];

    public void Add(IScreenLayer layer) => screenLayers.Add(layer);

    public void Remove(IScreenLayer layer) => screenLayers.Remove(layer);

    /// <summary>Draws the current moment; the canvas is as large as the stage's screen.</summary>
    public void Draw(SKCanvas canvas)
    {
        foreach (var layer in screenLayers.OrderBy(l => l.SortingLayer).ThenBy(l => l.SortingOrder))
        {
            int before = canvas.Save();
            try { layer.Draw(canvas); }
            catch (Exception error) { Log.Fault(error, layer.ToString()!); }
            canvas.RestoreToCount(before);
        }
    }
}
