using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>What one sees of a platform.</summary>
internal sealed class PlatformView : Drawable
{
    private const float Top = -LevelTemplates.StandHeight * Style.Unit;

    private PreparedPicture picture;

    public PlatformView(PaperWorld world)
    {
        SortingOrder = BackController.GroundOrder;
        picture = PaperPicture.Of(world, new(-220, Top - 90, 220, 130), paper => world.Scenery.Platform(paper, new(0, Top), 1));
    }

    /// <summary>Both sides of a level look alike, and one picture is enough.</summary>
    public void Resemble(PlatformView other) => picture = other.picture;

    protected override void OnStarted()
    {
        if (Stage.Renderer.IsShown) Prepare();
    }

    /// <summary>The first of two that share a picture leaves the other without one, but they go together.</summary>
    protected override void OnDestroyed() => picture.Dispose();

    protected override void Draw(SKCanvas canvas)
    {
        Prepare();
        picture.Draw(canvas);
    }

    /// <summary>Sharp in the views in which the camera rests.</summary>
    private void Prepare()
    {
        var camera = RoundCamera.I;
        float pixels = Stage.Screen.Height / 2f / Style.Unit;
        picture.Prepare(pixels / (2 * camera.BaseSize + camera.AimSize), pixels / camera.AimSize, pixels / camera.BaseSize);
    }
}
