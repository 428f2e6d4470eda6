using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>The road of the level map. What the player has walked is a ribbon of light, what lies ahead a dotted line, as when he aims.</summary>
public sealed class LevelRoad : UIScript
{
    private const float Grain = 12, DotStep = 32, StopRoom = 30;

    private readonly PaperWorld world;
    private readonly int levels;

    private LevelRoad(PaperWorld world, int levels) => (this.world, this.levels) = (world, levels);

    /// <summary>The level to which the player's experience has brought him, with the part of the next one.</summary>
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
        float from = canvas.LocalClipBounds.Left - StopRoom, to = canvas.LocalClipBounds.Right + StopRoom, here = LevelLand.At(End).X;
        if (here > from) DrawWalked(p, from, MathF.Min(here, to));
        for (float x = MathF.Max(MathF.Ceiling((from - here) / DotStep), 1) * DotStep + here; x < to; x += DotStep)
        {
            if (MathF.Abs(MathF.IEEERemainder(x - LevelLand.First, LevelLand.Step)) < StopRoom) continue;      // a stop has its own stone
            Road.Stone(p, LevelLand.On(x), 7, 2.5f);
        }
        for (int level = Math.Max(1, (int)MathF.Ceiling(End + 0.05f)); level <= levels; level++)
            if (LevelLand.At(level) is var at && at.X > from && at.X < to) Road.Stone(p, at, 15, 4);
    }

    private static void DrawWalked(Paper p, float from, float to)
    {
        int count = (int)((to - from) / Grain) + 1;
        // Its points stay where they are while the map is moved.
        float first = MathF.Floor(from / Grain) * Grain;
        Road.Walked(p, [.. Enumerable.Range(0, count).Select(i => first + i * Grain).Where(x => x < to).Append(to).Select(LevelLand.On)]);
    }
}
