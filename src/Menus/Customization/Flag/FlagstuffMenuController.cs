using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>Plays an animation when the flag editor closes: the wind blows the edited flag off the screen, behind the menu pages.</summary>
public sealed class FlagstuffMenuController : SingleBehaviour<FlagstuffMenuController>
{
    private const float FlightSeconds = 0.7f, FlightDistance = 1300;

    /// <summary>Flight progress at which the wind reaches its full strength, from 0 (start) to 1 (end).</summary>
    private const float FullWindProgress = 0.4f;

    /// <summary>Speed of the waves that run through the cloth, in radians per second.</summary>
    private const float WaveSpeed = 13;

    private readonly Sketch picture;
    private SKImage? cloth;
    private float flightProgress;
    private Tween? flight;

    private FlagstuffMenuController(Sketch picture)
    {
        this.picture = picture;
        picture.Drawer = Draw;
    }

    /// <summary>Creates the large flag, which stays hidden until <see cref="FlyAway"/> is called.</summary>
    /// <param name="parent">An element that fills the window.</param>
    public static void Build(RectTransform parent)
    {
        var stage = new SceneObject("Large flag", parent);
        stage.Add<WardrobeStage>();
        var picture = new SceneObject("Picture", stage.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Object.SetActive(false);
        stage.Add(new FlagstuffMenuController(picture));
    }

    /// <summary>Shows the flag and animates it flying off the left edge of the screen.</summary>
    /// <param name="cloth">Image of the flag with its stickers. This component disposes of it.</param>
    /// <param name="position">
    /// Initial position of the flag's top left corner on the <see cref="WardrobeStage"/>, in the stage's local units; y points down.
    /// </param>
    public void FlyAway(SKImage cloth, SKPoint position)
    {
        this.cloth?.Dispose();
        this.cloth = cloth;
        picture.Rect.Pivot = new(0, 1);
        picture.Rect.Anchor(0, 1).SizeDelta = new(Style.W);
        picture.Object.SetActive(true);

        flight?.Stop();
        flight = this.Tween(0, 1, FlightSeconds, progress =>
        {
            flightProgress = progress;
            picture.Rect.AnchoredPosition = new(position.X - FlightDistance * progress * progress, -position.Y);
        }, Ease.Linear, onEnd: () => picture.Object.SetActive(false));
    }

    protected override void Construct() { }

    protected override void CleanUp() => cloth?.Dispose();

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        if (cloth is null) return;
        using var paper = new Paper(canvas, PaperWorld.Camp);
        FlagCloth.DrawWaving(paper, cloth, MathF.Min(1, flightProgress / FullWindProgress), flightProgress * FlightSeconds * WaveSpeed);
    }
}
