using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// Draws one layer of a world's scenery. The static parts are pre-rendered. Distant layers keep their size on screen and shift only
/// slightly when the camera moves. Nearer layers also grow when the camera zooms in.
/// </summary>
internal sealed class SceneryLayer : Drawable
{
    /// <summary>Half the height of the default camera view, in world units.</summary>
    private const float HalfHeight = Style.H / 2 / Style.WorldUnit;

    /// <summary>Camera position in the default view, in world units. From there, all layers appear exactly as designed.</summary>
    private static readonly Vector2 defaultCameraPosition = new(0, HalfHeight);

    private readonly BackController back;
    private readonly Depth depth;

    /// <summary>
    /// Depth of the layer, expressed as the extra height visible above and below at that depth compared with the gameplay plane, in world
    /// units. 0 for distant layers, which are attached to the camera.
    /// </summary>
    private readonly float moreHeight;

    private readonly PreparedPicture picture;

    /// <summary>The clouds on this layer, or null if there are none.</summary>
    private readonly CloudMover? clouds;

    private SceneryLayer(BackController back, Depth depth, float moreHeight, SKRect bounds)
    {
        (this.back, this.depth, this.moreHeight, SortingOrder) = (back, depth, moreHeight, (int)depth);
        picture = PaperPicture.Create(back.World, bounds, paper => Scenery.DrawLayer(paper, depth));
        if (depth == Depth.Sky && World.Scenery.Clouds.Count > 0) clouds = new(World, bounds);
    }

    private PaperWorld World => back.World;

    /// <summary>Scale factor that makes a distant layer fill a wide screen. Always 1 for nearer layers.</summary>
    private float WidthScale => moreHeight == 0 ? MathF.Max(1, Stage.Screen.Aspect * Style.H / Style.W) : 1;

    public static void AddAll(BackController back)
    {
        AddFar(back, Depth.Sky, 3, new(-80, -100, 2000, 1120));
        AddFar(back, Depth.Far, 10, new(-220, 400, 2140, 1160));
        AddFar(back, Depth.Landmark, 18, new(100, 200, 1820, 1180));
        AddFar(back, Depth.OuterSky, 6, new(-130, -180, 2050, 1140));
        AddNear(back, Depth.Middle, 1.7f, 1035);
        AddNear(back, Depth.Near, 1.2f, 1085);
        AddNear(back, Depth.Nearest, 0.8f, 1200);
    }

    protected override void OnCreated()
    {
        if (Stage.Renderer.IsShown) Prepare();
    }

    protected override void OnDestroyed()
    {
        picture.Dispose();
        clouds?.Dispose();
    }

    protected override void Draw(SKCanvas canvas)
    {
        Prepare();
        canvas.Scale(WidthScale);
        canvas.Translate(-Style.W / 2, -Style.H / 2);
        using var paper = new Paper(canvas, World);
        World.Scenery.DrawBehind(paper, back.State, depth);
        picture.Draw(canvas);
        clouds?.Draw(canvas, back.State.Time);
        World.Scenery.DrawInFront(paper, back.State, depth);
        back.DrawVisitors(paper, depth);
    }

    /// <summary>Adds a distant layer, which is attached to the camera.</summary>
    /// <param name="back">Background that the layer belongs to.</param>
    /// <param name="depth">The layer to add.</param>
    /// <param name="drift">Parallax shift, in canvas units per world unit of camera movement.</param>
    /// <param name="bounds">Area that the layer covers, in canvas units.</param>
    private static void AddFar(BackController back, Depth depth, float drift, SKRect bounds)
    {
        var layer = Add(back, depth);
        layer.Add(new ParallaxBack { ScaleFactor = 1 / HalfHeight, Drift = drift / Style.WorldUnit, Home = defaultCameraPosition });
        layer.Add(new SceneryLayer(back, depth, 0, bounds));
        back.AddFarLayer(layer);
    }

    /// <summary>Adds a nearer layer, which has a fixed position in the level.</summary>
    /// <param name="back">Background that the layer belongs to.</param>
    /// <param name="depth">The layer to add.</param>
    /// <param name="moreHeight">
    /// Depth of the layer, expressed as the extra height visible above and below at that depth compared with the gameplay plane, in world
    /// units. Higher values put the layer further away.
    /// </param>
    /// <param name="bottom">Bottom edge of the layer's visible part, in canvas units. Layers in front cover everything below.</param>
    private static void AddNear(BackController back, Depth depth, float moreHeight, float bottom)
    {
        var layer = Add(back, depth);
        float scale = 1 + moreHeight / HalfHeight;
        layer.Transform.Position = new(defaultCameraPosition, RoundCamera.GetDepth(moreHeight));
        layer.Transform.LocalScale = new(scale, scale, 1);
        layer.Add(new SceneryLayer(back, depth, moreHeight, new(-600, 540, Style.W + 600, bottom)));
    }

    private static SceneObject Add(BackController back, Depth depth) => new(depth.ToString(), back.Transform) { Layer = GameLayers.Back };

    /// <summary>Starts pre-rendering the static parts on other threads, at the resolution needed for the aiming view.</summary>
    private void Prepare()
    {
        float pixelsPerUnit = Stage.Screen.Height / Style.H;
        if (moreHeight > 0) pixelsPerUnit *= (HalfHeight + moreHeight) / (RoundCamera.I.AimSize + moreHeight);
        picture.Prepare(pixelsPerUnit * WidthScale);
        clouds?.Prepare(pixelsPerUnit * WidthScale);
    }
}
