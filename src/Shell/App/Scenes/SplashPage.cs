using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>
/// Page that covers the screen while a scene loads. It closes and opens like an iris near the centre of the screen.
/// </summary>
internal sealed class SplashPage
{
    /// <summary>Mask that cuts the iris opening out of the page.</summary>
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

    /// <summary>Parent object for the page's contents.</summary>
    public RectTransform Page { get; }

    /// <summary>How far the page is open, from 0 (covers the screen) to 1 (fully open).</summary>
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
