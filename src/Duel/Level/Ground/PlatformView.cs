using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Draws a <see cref="Platform"/>.</summary>
internal sealed class PlatformView : Drawable
{
    private const float Top = -LevelTemplates.StandHeight * Style.WorldUnit;

    private PreparedPicture picture;

    public PlatformView(PaperWorld world)
    {
        SortingOrder = BackController.PlatformOrder;
        picture = PaperPicture.Create(world, new(-220, Top - 90, 220, 130), paper => world.Scenery.DrawPlatform(paper, new(0, Top), 1));
    }

    /// <summary>
    /// Shares the pre-rendered picture of another platform. Both platforms of a level look the same, so one picture is enough.
    /// </summary>
    public void UsePictureOf(PlatformView other) => picture = other.picture;

    protected override void OnStarted()
    {
        if (Stage.Renderer.IsShown) Prepare();
    }

    /// <summary>
    /// Disposes of the picture even if the other platform shares it, because both platforms are always destroyed together.
    /// </summary>
    protected override void OnDestroyed() => picture.Dispose();

    protected override void Draw(SKCanvas canvas)
    {
        Prepare();
        picture.Draw(canvas);
    }

    /// <summary>Pre-renders the picture for each zoom level at which the camera comes to rest, so that it looks sharp there.</summary>
    private void Prepare()
    {
        var camera = RoundCamera.I;
        float pixels = Stage.Screen.Height / 2f / Style.WorldUnit;
        picture.Prepare(pixels / (2 * camera.BaseSize + camera.AimSize), pixels / camera.AimSize, pixels / camera.BaseSize);
    }
}
