using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>The road of the level map. The completed part is a gold line, and the rest is dotted.</summary>
public sealed class LevelRoad : UIScript
{
    /// <summary>Distance between the points that make up the gold line, in canvas units.</summary>
    private const float Grain = 12;

    /// <summary>Distance between the dots of the dotted line, in canvas units.</summary>
    private const float DotStep = 32;

    /// <summary>Distance on each side of a level within which there are no dots, in canvas units.</summary>
    private const float StopRoom = 30;

    private readonly PaperWorld world;
    private readonly int levels;

    private LevelRoad(PaperWorld world, int levels) => (this.world, this.levels) = (world, levels);

    /// <summary>Level up to which the road is completed. 2.5 is halfway between levels 2 and 3.</summary>
    public float End { get; set; } = 1;

    public static LevelRoad Build(PaperWorld world, RectTransform parent, int levels)
    {
        LevelRoad road = null!;
        var sketch = new SceneObject("Road", parent).Add(new Sketch { Drawer = (canvas, _) => road.Draw(canvas), State = () => road.End });
        sketch.Rect.Stretch();
        return road = sketch.Object.Add(new LevelRoad(world, levels));
    }

    private void Draw(SKCanvas canvas)
    {
        using var p = new Paper(canvas, world);
        float from = canvas.LocalClipBounds.Left - StopRoom;
        float to = canvas.LocalClipBounds.Right + StopRoom;
        float here = LevelLand.At(End).X;
        if (here > from) DrawWalked(p, from, MathF.Min(here, to));

        for (float x = MathF.Max(MathF.Ceiling((from - here) / DotStep), 1) * DotStep + here; x < to; x += DotStep)
        {
            float distanceToLevel = MathF.Abs(MathF.IEEERemainder(x - LevelLand.First, LevelLand.Step));
            if (distanceToLevel < StopRoom) continue;       // each level has a larger dot of its own
            Road.Stone(p, LevelLand.On(x), 7, 2.5f);
        }

        for (int level = Math.Max(1, (int)MathF.Ceiling(End + 0.05f)); level <= levels; level++)
            if (LevelLand.At(level) is var at && at.X > from && at.X < to) Road.Stone(p, at, 15, 4);
    }

    private static void DrawWalked(Paper p, float from, float to)
    {
        int count = (int)((to - from) / Grain) + 1;
        // The points stay on a fixed grid. Otherwise the line would change its shape slightly while the map scrolls.
        float first = MathF.Floor(from / Grain) * Grain;
        Road.Walked(p, [.. Enumerable.Range(0, count).Select(i => first + i * Grain).Where(x => x < to).Append(to).Select(LevelLand.On)]);
    }
}
