using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>The large flag once the player has done with it: the wind takes it, out of the picture. It flies behind the pages, which go at once.</summary>
public sealed class FlagstuffMenuController : SingleBehaviour<FlagstuffMenuController>
{
    private const float Seconds = 0.7f, Way = 1300, Rising = 0.4f, WavesPerSecond = 13;

    private readonly Sketch picture;
    private SKImage? cloth;
    private float way;

    private FlagstuffMenuController(Sketch picture)
    {
        this.picture = picture;
        picture.Drawer = Draw;
    }

    /// <param name="parent">As large as the window.</param>
    public static void Build(RectTransform parent)
    {
        var stage = new SceneObject("Large flag", parent);
        stage.Add<WardrobeStage>();
        var picture = new SceneObject("Picture", stage.Rect).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Object.SetActive(false);
        stage.Add(new FlagstuffMenuController(picture));
    }

    /// <param name="cloth">With all that is stuck on it; it is disposed of here.</param>
    /// <param name="place">Where it has hung.</param>
    public void FlyAway(SKImage cloth, SKPoint place)
    {
        this.cloth?.Dispose();
        this.cloth = cloth;
        picture.Rect.Pivot = new(0, 1);
        picture.Rect.Anchor(0, 1).SizeDelta = new(Style.W);
        picture.Object.SetActive(true);
        this.Tween(0, 1, Seconds, part =>
        {
            way = part;
            picture.Rect.AnchoredPosition = new(place.X - Way * part * part, -place.Y);
        }, Ease.Linear, onEnd: () => picture.Object.SetActive(false));
    }

    protected override void Construct() { }

    protected override void CleanUp() => cloth?.Dispose();

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        if (cloth is null) return;
        using var paper = new Paper(canvas, PaperWorld.Camp);
        FlagCloth.DrawWaving(paper, cloth, MathF.Min(1, way / Rising), way * Seconds * WavesPerSecond);
    }
}
