using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine.Tests;

/// <summary>Tests that frames don't wait for slow images that are covered or may appear later.</summary>
public sealed class CoverTest
{
    private readonly ManualResetEventSlim canPaint = new();
    private UiStage ui = null!;
    private RectTransform cover = null!;

    [SetUp]
    public void SetUp()
    {
        canPaint.Reset();
        ui = new UiStage();
        cover = new SceneObject("Cover", Canvas.Create("Covers", order: 1).Rect).Rect.Stretch();
        cover.Object.Add(new Painting { Painter = static (canvas, _, _) => canvas.Clear(SKColors.Navy), Overhang = 0 });
        ui.Draw().Dispose();
    }

    [TearDown]
    public void TearDown()
    {
        canPaint.Set();
        ui.Dispose();
    }

    [Test]
    public void NoFrameWaitsForPicturesBelowACover()
    {
        AddSlowPage();
        Assert.That(GetVisibleColor(), Is.EqualTo(SKColors.Navy));
        Assert.That(ui.Stage.Renderer.IsReady, Is.False, "removing the cover would delay a frame");

        canPaint.Set();
        Assert.That(() => { GetVisibleColor(); return ui.Stage.Renderer.IsReady; }, Is.True.After(60_000, 10));
        cover.Object.SetActive(false);
        Assert.That(GetVisibleColor(), Is.EqualTo(SKColors.Gold));
    }

    [Test]
    public void APictureShowsTheStateFromWhenItWasRequested()
    {
        var lamp = SKColors.Gold;
        ui.AddBox("page", 960, 540, 1920, 1080).Object.Add(new Painting
        {
            Overhang = 0,
            State = () => lamp,
            Painter = (canvas, _, state) =>
            {
                canPaint.Wait();
                canvas.Clear((SKColor)state!);
            },
        });
        GetVisibleColor();

        lamp = SKColors.Red;
        canPaint.Set();
        cover.Object.SetActive(false);

        Assert.That(GetVisibleColor(), Is.EqualTo(SKColors.Red));
        lamp = SKColors.Gold;
        Assert.That(GetVisibleColor(), Is.EqualTo(SKColors.Gold));
    }

    [TestCase("faint")]
    [TestCase("cut")]
    [TestCase("small")]
    public void PicturesAreCompleteIfACoverDoesNotHideThem(string coverKind)
    {
        if (coverKind == "faint") cover.Object.Add<CanvasGroup>(group => group.Alpha = 0.5f);
        if (coverKind == "cut") cover.Parent!.Object.Add(new Mask { Hole = static size => Rectangle(size / 2) });
        if (coverKind == "small") cover.SetSize(new(400, 1080));
        canPaint.Set();
        AddSlowPage();
        Assert.That(GetVisibleColor(), Is.Not.EqualTo(SKColors.Navy));
    }

    [Test]
    public void AnImageKeepsItsOldSpriteUntilTheNewOneIsPainted()
    {
        cover.Object.SetActive(false);
        var image = ui.AddBox("image", 100, 980, 200, 200).Object.Add(new Image { Sprite = CreateSprite(SKColors.Red) });
        Assert.That(GetVisibleColor(), Is.EqualTo(SKColors.Red));
        ui.Stage.Renderer.IsLive = true;

        image.Sprite = new(new Vector2(10), canvas =>
        {
            canPaint.Wait();
            canvas.Clear(SKColors.Lime);
        });
        Assert.That(GetVisibleColor(), Is.EqualTo(SKColors.Red));

        canPaint.Set();
        Assert.That(() => GetVisibleColor(), Is.EqualTo(SKColors.Lime).After(60_000, 10));
    }

    private static Sprite CreateSprite(SKColor color) => new(new Vector2(10), canvas => canvas.Clear(color));

    private static SKPath Rectangle(Vector2 size)
    {
        using var shape = new SKPathBuilder();
        shape.AddRect(new(0, 0, size.X, size.Y));
        return shape.Detach();
    }

    private void AddSlowPage() => ui.AddBox("page", 960, 540, 1920, 1080).Object.Add(new Painting
    {
        Overhang = 0,
        Painter = (canvas, _, _) =>
        {
            canPaint.Wait();
            canvas.Clear(SKColors.Gold);
        },
    });

    /// <summary>Draws a frame and returns its colour near the top left corner.</summary>
    private SKColor GetVisibleColor()
    {
        using var picture = ui.Draw();
        return picture.GetPixel(50, 50);
    }
}
