using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// Base class for battle objects that look like cut paper. Their colours match the level's world, and the light on their edges depends on
/// their position on screen.
/// </summary>
public abstract class PaperDrawable : Drawable
{
    protected sealed override void Draw(SKCanvas canvas)
    {
        var screenPosition = Stage.Renderer.MainCamera?.ToViewport(LocalToWorld.Translation) ?? default;
        using var paper = new Paper(canvas, LevelController.PaperWorld) { Origin = new(screenPosition.X * Style.W, (1 - screenPosition.Y) * Style.H) };
        Draw(paper);
    }

    /// <summary>Draws the object around the origin.</summary>
    /// <param name="paper">Drawing surface, in canvas units. The origin is the object's position, and y points down.</param>
    protected abstract void Draw(Paper paper);
}
