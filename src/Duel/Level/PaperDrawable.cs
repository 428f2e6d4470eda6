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
    /// <summary>
    /// y coordinate of the water surface, in world units. The part of the object below it is hidden. By default, there is no water.
    /// </summary>
    public float WaterSurface { get; set; } = float.NegativeInfinity;

    protected sealed override void Draw(SKCanvas canvas)
    {
        if (float.IsFinite(WaterSurface)) HideBelowWater(canvas);
        var screenPosition = Stage.Renderer.MainCamera?.ToViewport(LocalToWorld.Translation) ?? default;
        using var paper = new Paper(canvas, LevelController.PaperWorld) { Origin = new(screenPosition.X * Style.W, (1 - screenPosition.Y) * Style.H) };
        Draw(paper);
    }

    /// <summary>Draws the object around the origin.</summary>
    /// <param name="paper">Drawing surface, in canvas units. The origin is the object's position, and y points down.</param>
    protected abstract void Draw(Paper paper);

    /// <summary>Clips the object at the water surface, which stays horizontal even if the object is rotated.</summary>
    private void HideBelowWater(SKCanvas canvas)
    {
        const float margin = 1000;                          // larger than any object, in canvas units
        var world = LocalToWorld;
        var rotation = new SKMatrix(world.M11, -world.M21, 0, -world.M12, world.M22, 0, 0, 0, 1);
        if (!rotation.TryInvert(out var inverse)) return;

        float surface = (world.M42 - WaterSurface) * Style.WorldUnit;
        canvas.Concat(inverse);
        canvas.ClipRect(new(-margin, -margin, margin, MathF.Max(-margin, surface)), antialias: true);
        canvas.Concat(rotation);
    }
}
