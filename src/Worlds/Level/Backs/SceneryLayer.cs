using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// A layer of a world's scenery: what never moves of it, kept as an image, and what lives on it. Far ones keep their size and drift a little as the view moves;
/// near ones grow as the view comes nearer. In the usual view all lie as they were drawn.
/// </summary>
internal sealed class SceneryLayer : Drawable
{
    private const float HalfHeight = Style.H / 2 / Style.Unit;

    /// <summary>What the camera sees in the usual view.</summary>
    private static readonly Vector2 home = new(0, HalfHeight);

    private readonly BackController back;
    private readonly Depth depth;
    private readonly float moreHeight;
    private readonly PreparedPicture picture;

    private SceneryLayer(BackController back, Depth depth, float moreHeight, SKRect bounds)
    {
        (this.back, this.depth, this.moreHeight, SortingOrder) = (back, depth, moreHeight, (int)depth);
        picture = PaperPicture.Of(back.World, bounds, paper => Scenery.Layer(paper, depth));
    }

    private PaperWorld World => back.World;

    /// <summary>Far ones are as wide as the screen, whatever its shape.</summary>
    private float Fit => moreHeight == 0 ? MathF.Max(1, Stage.Screen.Aspect * Style.H / Style.W) : 1;

    public static void AddAll(BackController back)
    {
        AddFar(back, Depth.Sky, 3, new(-80, -100, 2000, 1120));
        AddFar(back, Depth.Far, 10, new(-220, 400, 2140, 1160));
        AddFar(back, Depth.Landmark, 18, new(100, 200, 1820, 1180));
        AddFar(back, Depth.Clouds, 6, new(-130, -180, 2050, 1140));
        AddNear(back, Depth.Middle, 1.7f, 1035);
        AddNear(back, Depth.Near, 1.2f, 1085);
        AddNear(back, Depth.Nearest, 0.8f, 1200);
    }

    protected override void OnCreated()
    {
        if (Stage.Renderer.IsShown) Prepare();
    }

    protected override void OnDestroyed() => picture.Dispose();

    protected override void Draw(SKCanvas canvas)
    {
        Prepare();
        canvas.Scale(Fit);
        canvas.Translate(-Style.W / 2, -Style.H / 2);
        using var paper = new Paper(canvas, World);
        World.Scenery.Behind(paper, back.Moment, depth);
        picture.Draw(canvas);
        World.Scenery.On(paper, back.Moment, depth);
        back.DrawVisitors(paper, depth);
    }

    /// <param name="drift">Canvas units to the side when the camera moves by a unit of the world.</param>
    private static void AddFar(BackController back, Depth depth, float drift, SKRect bounds)
    {
        var layer = Add(back, depth);
        layer.Add(new ParallaxBack { ScaleFactor = 1 / HalfHeight, Drift = drift / Style.Unit, Home = home });
        layer.Add(new SceneryLayer(back, depth, 0, bounds));
        back.KeepFar(layer);
    }

    /// <param name="moreHeight">See <see cref="RoundCamera.GetDepth"/>.</param>
    /// <param name="bottom">Below that nearer layers cover it.</param>
    private static void AddNear(BackController back, Depth depth, float moreHeight, float bottom)
    {
        var layer = Add(back, depth);
        float scale = 1 + moreHeight / HalfHeight;
        (layer.Transform.Position, layer.Transform.LocalScale) = (new(home, RoundCamera.GetDepth(moreHeight)), new(scale, scale, 1));
        layer.Add(new SceneryLayer(back, depth, moreHeight, new(-600, 540, Style.W + 600, bottom)));
    }

    private static SceneObject Add(BackController back, Depth depth) => new(depth.ToString(), back.Transform) { Layer = GameLayers.Back };

    private void Prepare()
    {
        float pixels = Stage.Screen.Height / Style.H;
        if (moreHeight > 0) pixels *= (HalfHeight + moreHeight) / (RoundCamera.I.AimSize + moreHeight);
        picture.Prepare(pixels * Fit);
    }
}
