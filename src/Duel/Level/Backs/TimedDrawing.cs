using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A drawing that appears in the level for a short time, such as an effect or a visitor.</summary>
internal sealed class TimedDrawing(float seconds, Action<Paper, float> draw) : PaperDrawable
{
    private readonly double startTime = Stage.Current.Clock.Now;

    /// <summary>Shows a drawing for a limited time.</summary>
    /// <param name="position">Position of the drawing's origin, in world units.</param>
    /// <param name="seconds">How long to show the drawing, in seconds.</param>
    /// <param name="draw">Draws a frame. Receives the progress, from 0 to 1.</param>
    /// <param name="order">Sorting order. The default is directly behind the platforms.</param>
    public static void Show(Vector3 position, float seconds, Action<Paper, float> draw, int order = BackController.PlatformOrder - 1)
    {
        var visitor = new SceneObject(nameof(Visitors)) { Position = position };
        visitor.Add(new TimedDrawing(seconds, draw) { SortingOrder = order });
        visitor.Destroy(seconds);
    }

    protected override void Draw(Paper paper) => draw(paper, ((float)(Stage.Clock.Now - startTime) / seconds).Saturate());
}
