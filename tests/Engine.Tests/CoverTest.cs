using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine.Tests;

/// <summary>Tests that no frame waits for slow pictures that are hidden or can appear later.</summary>
public sealed class CoverTest
{
    private readonly ManualResetEventSlim dry = new();
    private UiStage ui = null!;
    private RectTransform cover = null!;

    [SetUp]
    public void SetUp()
    {
        dry.Reset();
        ui = new UiStage();
        cover = new SceneObject("Cover", Canvas.Create("Covers", order: 1).Rect).Rect.Stretch();
        cover.Object.Add(new Painting { Painter = static (canvas, _, _) => canvas.Clear(SKColors.Navy), Overhang = 0 });
        ui.Draw().Dispose();
    }

    [TearDown]
    public void TearDown()
    {
        dry.Set();
        ui.Dispose();
    }

    [Test]
    public void NoFrameWaitsForWhatLiesBelowACover()
    {
        AddSlowPage();
        Assert.That(See(), Is.EqualTo(SKColors.Navy));
        Assert.That(ui.Stage.Renderer.IsReady, Is.False, "removing the cover would delay a frame");

        dry.Set();
        Assert.That(() => { See(); return ui.Stage.Renderer.IsReady; }, Is.True.After(60_000, 10));
        cover.Object.SetActive(false);
        Assert.That(See(), Is.EqualTo(SKColors.Gold));
    }

    [Test]
    public void APictureShowsTheStateThatItIsKeptUnderThoughItIsPaintedLater()
    {
        var lamp = SKColors.Gold;
        ui.Box("page", 960, 540, 1920, 1080).Object.Add(new Painting
        {
            Overhang = 0,
            State = () => lamp,
            Painter = (canvas, _, now) =>
            {
                dry.Wait();
                canvas.Clear((SKColor)now!);
            },
        });
        See();

        lamp = SKColors.Red;
        dry.Set();
        cover.Object.SetActive(false);

        Assert.That(See(), Is.EqualTo(SKColors.Red));
        lamp = SKColors.Gold;
        Assert.That(See(), Is.EqualTo(SKColors.Gold));
    }

    [TestCase("faint")]
    [TestCase("cut")]
    [TestCase("small")]
    public void WhatOneSeesPastACoverIsThere(string how)
    {
        if (how == "faint") cover.Object.Add<CanvasGroup>(group => group.Alpha = 0.5f);
        if (how == "cut") cover.Parent!.Object.Add(new Mask { Hole = static size => Rectangle(size / 2) });
        if (how == "small") cover.SetSize(new(400, 1080));
        dry.Set();
        AddSlowPage();
        Assert.That(See(), Is.Not.EqualTo(SKColors.Navy));
    }

    [Test]
    public void ANewPictureComesWhenItIsPaintedAndTheFormerOneStaysUntilThen()
    {
        cover.Object.SetActive(false);
        var image = ui.Box("image", 100, 980, 200, 200).Object.Add(new Image { Sprite = Sheet(SKColors.Red) });
        Assert.That(See(), Is.EqualTo(SKColors.Red));
        ui.Stage.Renderer.IsLive = true;

        image.Sprite = new(new Vector2(10), canvas =>
        {
            dry.Wait();
            canvas.Clear(SKColors.Lime);
        });
        Assert.That(See(), Is.EqualTo(SKColors.Red));

        dry.Set();
        Assert.That(() => See(), Is.EqualTo(SKColors.Lime).After(60_000, 10));
    }

    private static Sprite Sheet(SKColor color) => new(new Vector2(10), canvas => canvas.Clear(color));

    private static SKPath Rectangle(Vector2 size)
    {
        using var shape = new SKPathBuilder();
        shape.AddRect(new(0, 0, size.X, size.Y));
        return shape.Detach();
    }

    private void AddSlowPage() => ui.Box("page", 960, 540, 1920, 1080).Object.Add(new Painting
    {
        Overhang = 0,
        Painter = (canvas, _, _) =>
        {
            dry.Wait();
            canvas.Clear(SKColors.Gold);
        },
    });

    /// <summary>Draws a frame and returns its colour near the top left corner.</summary>
    private SKColor See()
    {
        using var picture = ui.Draw();
        return picture.GetPixel(50, 50);
    }
}
