using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class CanvasTest
{
    private static readonly SKColor red = SKColors.Red, blue = SKColors.Blue, background = SKColors.Black;

    [TestCase(1920, 1080, 1920, 1080)]
    [TestCase(2340, 1080, 2340, 1080)]
    [TestCase(2048, 1536, 1751.1f, 1313.3f)]
    [TestCase(1000, 2000, 1000, 2000)]
    public void TheCanvasHasTheAspectRatioOfTheWindow(int width, int height, float unitsWide, float unitsHigh)
    {
        using var ui = new UiStage();
        ui.Stage.Screen.Resize(width, height);
        Assert.That((ui.Canvas.Rect.Width, ui.Canvas.Rect.Height), Is.EqualTo((unitsWide, unitsHigh)).Within(0.1f));
        var corner = ui.Canvas.Rect.ToWorld(new(ui.Canvas.Rect.Size / 2, 0));
        Assert.That(Vector2.Distance(Canvas.ToPixels(corner), new(width, height)), Is.LessThan(0.01f));
        Assert.That(Vector2.Distance(Canvas.ToLocal(ui.Canvas.Rect, new(width, height)), ui.Canvas.Rect.Size / 2), Is.LessThan(0.01f));
    }

    [Test]
    public void ElementsAreDrawnInOrderAndClippedByMasks()
    {
        using var ui = new UiStage(200, 100);
        float unitsPerPixel = ui.Canvas.Rect.Height / 100;
        var frame = ui.AddBox("frame", 50 * unitsPerPixel, 50 * unitsPerPixel, 60 * unitsPerPixel, 60 * unitsPerPixel);
        frame.Object.Add(new Image { Color = blue });
        frame.Object.Add<Mask>();
        var inner = ui.AddBox("inner", 60 * unitsPerPixel, 30 * unitsPerPixel, 40 * unitsPerPixel, 20 * unitsPerPixel, frame);
        inner.Object.Add(new Image { Color = red });
        Assert.That(GetPixels(ui, (30, 50), (70, 50), (90, 50), (10, 50)), Is.EqualTo(new[] { blue, red, background, background }));

        frame.Object.Add(new CanvasGroup { Alpha = 0.5f });
        var seen = GetPixels(ui, (30, 50), (70, 50));
        Assert.That((seen[0].Blue, seen[1].Red, seen[1].Blue), Is.EqualTo((128, 128, 0)).Within(1), "the group fades as a whole");

        inner.Object.Add(new Canvas { HasOwnSorting = true, SortingOrder = -1 });
        Assert.That(GetPixels(ui, (90, 50))[0].Red, Is.EqualTo(128).Within(1), "its own sorting order takes the element out of the mask, but it still fades");
    }

    [Test]
    public void AnObjectCanFadeInAndOut()
    {
        const float seconds = 0.2f;
        using var ui = new UiStage(200, 100);
        var button = ui.AddButton("button", 540, 540);
        button.Object.Get<Image>()!.Color = red;
        var group = button.Object.Add<CanvasGroup>();
        int clickCount = 0;
        button.Clicked += () => clickCount++;
        button.Select();

        group.SetActive(false, seconds);
        ui.Click(50, 50);
        ui.PressKeys(KeyCode.Enter);
        Assert.That((clickCount, button.IsSelected, GetRed()), Is.EqualTo((0, false, 170)), "it is still visible, but can't be used");

        group.SetActive(true, seconds);
        Assert.That(GetRed(), Is.EqualTo(170), "it starts where the other fade was interrupted");
        ui.Click(50, 50);
        Assert.That(clickCount, Is.EqualTo(1));

        group.SetActive(false, seconds);
        ui.Time.Run(seconds);
        Assert.That(GetRed(), Is.Zero);

        group.SetActive(true, seconds);
        ui.Time.Run(seconds / 2);
        button.Object.SetActive(false);
        Assert.That(GetRed(), Is.Zero, "without a fade, it disappears immediately");

        button.Object.SetActive(true);
        group.SetActive(false, seconds);
        ui.Time.Run(seconds / 2);
        button.Object.SetActive(true);
        Assert.That(GetRed(), Is.EqualTo(255), "without a fade, it appears immediately");

        int GetRed() => GetPixels(ui, (50, 50))[0].Red;
    }

    private static SKColor[] GetPixels(UiStage ui, params (int X, int Y)[] positions)
    {
        using var picture = ui.Draw();
        return [.. positions.Select(p => picture.GetPixel(p.X, p.Y))];
    }

    private sealed class PaintCounter : CachedGraphic
    {
        public int PaintCount { get; private set; }
        public string State { get; set; } = "";
        protected override object Variant => State;
        protected override void Paint(SKCanvas canvas, Vector2 size, object? variant) => PaintCount++;
    }

    [Test]
    public void CachedPicturesArePaintedOnlyAfterAChange()
    {
        using var ui = new UiStage();
        var card = ui.AddBox("card", 500, 500, 100, 100).Object.Add<PaintCounter>();
        int CountPaintsAfter(Action change)
        {
            int before = card.PaintCount;
            change();
            for (int i = 0; i < 3; i++) ui.Draw().Dispose();
            return card.PaintCount - before;
        }

        Assert.That(CountPaintsAfter(() => { }), Is.EqualTo(1));
        Assert.That(CountPaintsAfter(() => card.Rect.AnchoredPosition = new(300, 200)), Is.Zero);
        Assert.That(CountPaintsAfter(() => card.Transform.LocalScale = new(0.4f)), Is.Zero);
        Assert.That(CountPaintsAfter(() => card.State = "bright"), Is.EqualTo(1));
        Assert.That(CountPaintsAfter(() => card.State = ""), Is.Zero);
        Assert.That(CountPaintsAfter(() => card.Rect.SetWidth(120)), Is.EqualTo(1));
        Assert.That(CountPaintsAfter(card.Redraw), Is.EqualTo(1));
        Assert.That(CountPaintsAfter(() => ui.Stage.Screen.Resize(1280, 720)), Is.EqualTo(1));
        Assert.That(CountPaintsAfter(() => card.Object.SetActive(false)), Is.Zero);
    }

    [Test]
    public void MissingPicturesArePaintedInParallel()
    {
        using var ui = new UiStage();
        using var barrier = new Barrier(3);
        int metCount = 0;
        void WaitForOthers(SKCanvas canvas, Vector2 size, object? _)
        {
            if (barrier.SignalAndWait(TimeSpan.FromSeconds(20))) Interlocked.Increment(ref metCount);
        }

        for (int i = 0; i < 3; i++) ui.AddBox("card", 300 + 200 * i, 500, 100, 100).Object.Add(new Painting { Painter = WaitForOthers });
        ui.Draw().Dispose();
        Assert.That(metCount, Is.EqualTo(3));
    }

    [Test]
    public void AHiddenPictureIsCompressedWithoutLoss()
    {
        using var ui = new UiStage();
        int paintCount = 0;
        using var colors = SKShader.CreateLinearGradient(new(0, 0), new(0, 300), [SKColors.Red, SKColors.Blue], SKShaderTileMode.Clamp);
        var card = ui.AddBox("card", 900, 500, 500, 300).Object.Add(new Painting
        {
            Painter = (canvas, size, _) =>
            {
                paintCount++;
                using var paint = new SKPaint { Shader = colors };
                canvas.DrawOval(SKRect.Create(size.X, size.Y), paint);
            },
        });

        using var before = ui.Draw();
        long uncompressedSize = PictureCache.Size;

        card.Object.SetActive(false);
        ui.Time.Frame(30);
        Assert.That(() =>
        {
            ui.Draw().Dispose();
            return PictureCache.Size;
        }, Is.LessThan(uncompressedSize / 4).After(20_000, 10));

        card.Object.SetActive(true);
        using var after = ui.Draw();
        Assert.That((paintCount, after.Bytes.AsSpan().SequenceEqual(before.Bytes)), Is.EqualTo((1, true)));
    }

    [Test]
    public void TheMemoryLimitStillAppliesAfterAPictureFailsToPaint()
    {
        using var ui = new UiStage();
        long originalCapacity = PictureCache.Capacity;
        PictureCache.ForgetAll();
        PictureCache.Capacity = 4 * 100 * 100 * 4;
        try
        {
            Prepare(static _ => throw new InvalidOperationException());
            for (int i = 0; i < 10; i++) Prepare(static _ => { });

            // Images that are still being painted can't be evicted, so the cache may exceed its capacity for a moment.
            Assert.That(() =>
            {
                Prepare(static _ => { });
                return PictureCache.Size;
            }, Is.LessThanOrEqualTo(PictureCache.Capacity).After(20_000, 10));
        }
        finally
        {
            PictureCache.Capacity = originalCapacity;
            PictureCache.ForgetAll();
        }

        static void Prepare(Action<SKCanvas> paint) => PictureCache.Prepare(new(), null, SKRect.Create(100, 100), 1, paint);
    }

    [Test]
    public void DrawingAnUnpaintedPictureRestoresTheCanvas()
    {
        using var ui = new UiStage();
        using var canPaint = new ManualResetEventSlim();
        using var recorder = new SKPictureRecorder();
        using var halfOpaque = new SKPaint { Color = SKColors.White.WithAlpha(128) };
        var canvas = recorder.BeginRecording(SKRect.Create(100, 100));
        int saveCount = canvas.SaveCount;

        PictureCache.Draw(canvas, new(), null, SKRect.Create(100, 100), 1, _ => canPaint.Wait(), halfOpaque);
        canPaint.Set();
        Assert.That(canvas.SaveCount, Is.EqualTo(saveCount));
        recorder.EndRecording().Dispose();
        PictureCache.ForgetAll();
    }

    [Test]
    public void GraphicsWithTheSameKeyArePaintedOnce()
    {
        using var ui = new UiStage();
        int paintCount = 0;
        Painting AddCard(float width) =>
            ui.AddBox("card", width * 2, 500, width, 100).Object.Add(new Painting { SharedKey = "card", Painter = (_, _, _) => paintCount++ });

        var cards = new[] { AddCard(100), AddCard(100), AddCard(200) };
        ui.Draw().Dispose();
        Assert.That(paintCount, Is.EqualTo(2), "once for each size");

        cards[0].Object.DestroyNow();
        ui.Draw().Dispose();
        Assert.That(paintCount, Is.EqualTo(2));

        cards[1].Redraw();
        ui.Draw().Dispose();
        Assert.That(paintCount, Is.EqualTo(4));
    }

    [TestCase(ImageFill.Horizontal, 0.25f, true, false, false, true)]
    [TestCase(ImageFill.Vertical, 0.5f, false, false, true, true)]
    [TestCase(ImageFill.Radial, 0.25f, false, true, false, false)]
    public void ImagesCanBePartlyFilled(ImageFill fill, float amount, bool topLeft, bool topRight, bool bottomRight, bool bottomLeft)
    {
        using var ui = new UiStage();
        ui.AddBox("image", 500, 500, 100, 100).Object.Add(new Image { Color = red, Fill = fill, FillAmount = amount });
        var seen = GetPixels(ui, (460, 540), (540, 540), (540, 620), (460, 620)).Select(c => c == red);
        Assert.That(seen, Is.EqualTo(new[] { topLeft, topRight, bottomRight, bottomLeft }));
    }

    [Test]
    public void GreyAndTintAreAppliedToTheSprite()
    {
        using var ui = new UiStage();
        var sprite = new Sprite(new Vector2(10, 10), c => c.Clear(new SKColor(200, 100, 0)), "orange");
        var image = ui.AddBox("image", 500, 500, 100, 100).Object.Add(new Image { Sprite = sprite, Grey = 1 });
        Assert.That(GetPixels(ui, (500, 580))[0], Is.EqualTo(new SKColor(119, 119, 119)));
        (image.Grey, image.Color) = (0, new SKColorF(0.5f, 2, 1, 1));
        Assert.That(GetPixels(ui, (500, 580))[0], Is.EqualTo(new SKColor(100, 100, 0)));
    }
}
