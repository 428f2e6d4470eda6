using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A drawing that appears in the level for a short time, such as an effect or a visitor.</summary>
internal sealed class VisitorView(float seconds, Action<Paper, float> draw) : PaperDrawable
{
    private readonly float start = Time.Now;

    /// <summary>Shows a drawing for a limited time.</summary>
    /// <param name="place">Position of the drawing's origin, in world units.</param>
    /// <param name="seconds">How long to show the drawing, in seconds.</param>
    /// <param name="draw">Draws a frame. The number is the progress, from 0 to 1.</param>
    /// <param name="order">Sorting order. The default is directly behind the platforms.</param>
    public static void Show(Vector3 place, float seconds, Action<Paper, float> draw, int order = BackController.GroundOrder - 1)
    {
        var visitor = new SceneObject(nameof(Visitors)) { Position = place };
        visitor.Add(new VisitorView(seconds, draw) { SortingOrder = order });
        visitor.Destroy(seconds);
    }

    protected override void Draw(Paper paper) => draw(paper, ((Time.Now - start) / seconds).Saturate());
}
