using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>A page that lies over everything and opens round the lamp.</summary>
internal sealed class SplashSheet
{
    private readonly Mask hole;

    public SplashSheet(SceneObject root)
    {
        Object = root;
        AddEdge("Shadow", shadow: true);
        Page = new SceneObject("Page", root.Transform).Rect.Stretch();
        hole = Page.Object.Add(new Mask { Hole = Rim, Enabled = false });
        AddEdge("Edge", shadow: false);
    }

    public SceneObject Object { get; }

    /// <summary>What lies on it stands below this.</summary>
    public RectTransform Page { get; }

    /// <summary>0 is shut, 1 is open.</summary>
    public float Opening { get; set { field = value; hole.Enabled = value > 0; } }

    private SKPath Rim(Vector2 size)
    {
        var lamp = new Lamplight(size);
        return Curtain.Rim(lamp.Middle, lamp.Reach, Opening);
    }

    private void AddEdge(string name, bool shadow) => new SceneObject(name, Object.Transform).Add(new Sketch
    {
        Drawer = (canvas, size) =>
        {
            if (Opening == 0) return;
            using var paper = new Paper(canvas, PaperWorld.Camp);
            Curtain.Edge(paper, Rim(size), shadow);
        },
    }).Rect.Stretch();
}
