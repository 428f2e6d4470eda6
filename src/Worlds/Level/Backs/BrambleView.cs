using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Draws the brambles in the foreground of a battle. Every world has them.</summary>
internal sealed class BrambleView : Drawable
{
    /// <summary>
    /// How much more of the world is visible above and below at the depth of the brambles than on the gameplay plane, in world units.
    /// Negative because the brambles are closer to the camera.
    /// </summary>
    private const float MoreHeight = -0.6f;

    /// <summary>Half the height of the default camera view, in world units.</summary>
    private const float HalfHeight = Style.H / 2 / Style.WorldUnit;

    /// <summary>
    /// How far the brambles are lowered when the camera is fully zoomed in, in world units. This keeps them from covering an arrow as it
    /// lands. They rise to their full height as the camera zooms out to the aiming view.
    /// </summary>
    private const float SinkDistance = 5;

    private readonly PreparedPicture picture;

    private BrambleView(PaperWorld world) =>
        picture = PaperPicture.Create(world, new(780, 800, 2660, 1200), static paper => Scenery.DrawSheet(paper, Scenery.GetBrambles()));

    public static void Add(BackController back)
    {
        var brambles = new SceneObject("Brambles", back.Transform) { Layer = GameLayers.Front };
        float scale = 1 + MoreHeight / HalfHeight;
        brambles.Transform.Position = new(0, HalfHeight, RoundCamera.GetDepth(MoreHeight));
        brambles.Transform.LocalScale = new(scale, scale, 1);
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
        float zoomProgress = ((rig.MainCam.HalfHeight - rig.BaseSize) / (rig.AimSize - rig.BaseSize)).Saturate();
        canvas.Translate(-Style.W / 2, (1 - zoomProgress * zoomProgress * zoomProgress) * SinkDistance * Style.WorldUnit - Style.H / 2);
        picture.Draw(canvas);
    }

    /// <summary>Starts pre-rendering the brambles on other threads, at the resolution needed for the aiming view.</summary>
    private void Prepare() => picture.Prepare(Stage.Screen.Height / Style.H * (HalfHeight + MoreHeight) / (RoundCamera.I.AimSize + MoreHeight));
}
