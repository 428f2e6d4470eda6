using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>The brambles that every world has before the battle.</summary>
internal sealed class BrambleView : Drawable
{
    /// <summary>They move more than what is behind them.</summary>
    private const float MoreHeight = -0.6f, HalfHeight = Style.H / 2 / Style.Unit;

    /// <summary>So far they sink while the view is closest, and nearly as far until one sees as much as in aiming: they would hide where an arrow comes down.</summary>
    private const float Sink = 5;

    private readonly PreparedPicture picture;

    private BrambleView(PaperWorld world) =>
        picture = PaperPicture.Of(world, new(780, 800, 2660, 1200), static paper => Scenery.Lay(paper, Scenery.Near()));

    public static void Add(BackController back)
    {
        var brambles = new SceneObject("Brambles", back.Transform) { Layer = GameLayers.Front };
        float scale = 1 + MoreHeight / HalfHeight;
        (brambles.Transform.Position, brambles.Transform.LocalScale) = (new(0, HalfHeight, RoundCamera.GetDepth(MoreHeight)), new(scale, scale, 1));
        brambles.Add(new BrambleView(back.World));
    }

    protected override void OnCreated()
    {
        if (Stage.Renderer.IsShown) Prepare();
    }

    protected override void OnDestroyed() => picture.Dispose();

    protected override void Draw(SKCanvas canvas)
    {
        Prepare();
        var rig = RoundCamera.I;
        float wideness = ((rig.MainCam.HalfHeight - rig.BaseSize) / (rig.AimSize - rig.BaseSize)).Saturate();
        canvas.Translate(-Style.W / 2, (1 - wideness * wideness * wideness) * Sink * Style.Unit - Style.H / 2);
        picture.Draw(canvas);
    }

    private void Prepare() => picture.Prepare(Stage.Screen.Height / Style.H * (HalfHeight + MoreHeight) / (RoundCamera.I.AimSize + MoreHeight));
}
