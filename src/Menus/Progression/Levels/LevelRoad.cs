using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Progression;

/// <summary>
/// The road that connects the levels on the level map. The part that the player has completed is a gold line, and the rest is dotted.
/// </summary>
public sealed class LevelRoad : UIScript
{
    /// <summary>Distance between the points that make up the gold line, in canvas units.</summary>
    private const float PointDistance = 12;

    /// <summary>Distance between the dots of the dotted line, in canvas units.</summary>
    private const float DotDistance = 32;

    /// <summary>Length of the gap in the dotted line on each side of a level, in canvas units.</summary>
    private const float LevelMargin = 30;

    private readonly PaperWorld world;
    private readonly int levelCount;

    private LevelRoad(PaperWorld world, int levelCount) => (this.world, this.levelCount) = (world, levelCount);

    /// <summary>Level up to which the road is completed. 2.5 is halfway between levels 2 and 3.</summary>
    public float CompletedUntil { get; set; } = 1;

    public static LevelRoad Build(PaperWorld world, RectTransform parent, int levelCount)
    {
        LevelRoad road = null!;
        var sketch = new SceneObject("Road", parent).Add(new Sketch { Drawer = (canvas, _) => road.Draw(canvas), State = () => road.CompletedUntil });
        sketch.Rect.Stretch();
        return road = sketch.Object.Add(new LevelRoad(world, levelCount));
    }

    private void Draw(SKCanvas canvas)
    {
        using var p = new Paper(canvas, world);
        float from = canvas.LocalClipBounds.Left - LevelMargin;
        float to = canvas.LocalClipBounds.Right + LevelMargin;
        float completedX = LevelLand.GetLevelPosition(CompletedUntil).X;
        if (completedX > from) DrawCompleted(p, from, MathF.Min(completedX, to));

        for (float x = MathF.Max(MathF.Ceiling((from - completedX) / DotDistance), 1) * DotDistance + completedX; x < to; x += DotDistance)
        {
            float distanceToLevel = MathF.Abs(MathF.IEEERemainder(x - LevelLand.FirstLevelX, LevelLand.LevelDistance));
            if (distanceToLevel < LevelMargin) continue;    // each level has a larger dot of its own
            Road.Dot(p, LevelLand.GetRoadPosition(x), 7, 2.5f);
        }

        for (int level = Math.Max(1, (int)MathF.Ceiling(CompletedUntil + 0.05f)); level <= levelCount; level++)
            if (LevelLand.GetLevelPosition(level) is var at && at.X > from && at.X < to) Road.Dot(p, at, 15, 4);
    }

    private static void DrawCompleted(Paper p, float from, float to)
    {
        int count = (int)((to - from) / PointDistance) + 1;
        // The points stay on a fixed grid. Otherwise the line would change its shape slightly while the map scrolls.
        float first = MathF.Floor(from / PointDistance) * PointDistance;
        var points = Enumerable.Range(0, count)
            .Select(i => first + i * PointDistance)
            .Where(x => x < to)
            .Append(to)
            .Select(LevelLand.GetRoadPosition);
        Road.CompletedPath(p, [.. points]);
    }
}
