using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>A page that covers the screen while a scene loads. It closes and opens around a lamp near the centre of the screen.</summary>
internal sealed class SplashPage
{
    /// <summary>Cuts the opening out of the page.</summary>
    private readonly Mask openingMask;

    public SplashPage(SceneObject root)
    {
        Object = root;
        AddEdge("Shadow", shadow: true);
        Page = new SceneObject("Page", root.Transform).Rect.Stretch();
        openingMask = Page.Object.Add(new Mask { Hole = Rim, Enabled = false });
        AddEdge("Edge", shadow: false);
    }

    public SceneObject Object { get; }

    /// <summary>Parent of the page's contents.</summary>
    public RectTransform Page { get; }

    /// <summary>How far the page is open, from 0 (closed) to 1.</summary>
    public float Opening
    {
        get;
        set
        {
            field = value;
            openingMask.Enabled = value > 0;
        }
    }

    private SKPath Rim(Vector2 size)
    {
        var lamp = new Lamplight(size);
        return Curtain.GetOpening(lamp.Center, lamp.Reach, Opening);
    }

    private void AddEdge(string name, bool shadow) => new SceneObject(name, Object.Transform).Add(new Sketch
    {
        Drawer = (canvas, size) =>
        {
            if (Opening == 0) return;
            using var paper = new Paper(canvas, PaperWorld.Camp);
            Curtain.DrawEdge(paper, Rim(size), shadow);
        },
    }).Rect.Stretch();
}
