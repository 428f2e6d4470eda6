using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>A thing of cut paper in a battle. It takes its tones from the level's world, and its edges are lit from where the lamp is on the screen.</summary>
public abstract class PaperDrawable : Drawable
{
    protected sealed override void Draw(SKCanvas canvas)
    {
        var at = Stage.Renderer.MainCamera?.ToViewport(Plane.Translation) ?? default;
        using var paper = new Paper(canvas, LevelController.PaperWorld) { Place = new(at.X * Style.W, (1 - at.Y) * Style.H) };
        Draw(paper);
    }

    /// <param name="paper">Its origin is the object's, in canvas units, y down.</param>
    protected abstract void Draw(Paper paper);
}
