using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Somebody or something that one sees for a moment.</summary>
internal sealed class VisitorView(float seconds, Action<Paper, float> draw) : PaperDrawable
{
    private readonly float start = Time.Now;

    /// <param name="place">His origin.</param>
    /// <param name="seconds">How long he stays.</param>
    /// <param name="draw">Gets the part of his visit that is over.</param>
    /// <param name="order">Right behind the platforms unless it says otherwise.</param>
    public static void Show(Vector3 place, float seconds, Action<Paper, float> draw, int order = BackController.GroundOrder - 1)
    {
        var visitor = new SceneObject(nameof(Visitors)) { Position = place };
        visitor.Add(new VisitorView(seconds, draw) { SortingOrder = order });
        visitor.Destroy(seconds);
    }

    protected override void Draw(Paper paper) => draw(paper, ((Time.Now - start) / seconds).Saturate());
}
