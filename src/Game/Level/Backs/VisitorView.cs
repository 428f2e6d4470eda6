using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Somebody who shows up right behind the platforms for a moment.</summary>
internal sealed class VisitorView(float seconds, Action<Paper, float> draw) : PaperDrawable
{
    private readonly float start = Time.Now;

    /// <param name="place">His origin.</param>
    /// <param name="seconds">How long he stays.</param>
    /// <param name="draw">Gets the part of his visit that is over.</param>
    public static void Show(Vector3 place, float seconds, Action<Paper, float> draw)
    {
        var visitor = new SceneObject(nameof(Visitors)) { Position = place };
        visitor.Add(new VisitorView(seconds, draw) { SortingOrder = BackController.GroundOrder - 1 });
        visitor.Destroy(seconds);
    }

    protected override void Draw(Paper paper) => draw(paper, ((Time.Now - start) / seconds).Saturate());
}
