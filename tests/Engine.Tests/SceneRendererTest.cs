using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class SceneRendererTest
{
    private HeadlessStage stage = null!;
    private Camera camera = null!;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage(200, 100);
        camera = stage.Add<Camera>(c => c.HalfHeight = 5);
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    private SKColor GetPixel(int x, int y)
    {
        using var surface = SKSurface.Create(new SKImageInfo(200, 100));
        stage.Stage.Draw(surface);
        using var pixels = surface.PeekPixels();
        return pixels!.GetPixelColor(x, y);
    }

    private SceneObject AddCard(SKColor color, float x = 0, float y = 0, float z = 0, Action<Drawable>? setUp = null)
    {
        var card = new SceneObject("card") { Position = new(x, y, z) };
        var drawing = card.Add(new Drawing(canvas =>
        {
            using var paint = new SKPaint { Color = color };
            canvas.DrawRect(0, -74, 74, 74, paint);         // one unit wide and high, above and to the right of the origin
        }));
        setUp?.Invoke(drawing);
        return card;
    }

    [Test]
    public void WorldPointsAppearAtTheirScreenPosition([Values] bool perspective)
    {
        // At a distance of 5, a field of view of 90 degrees shows the same height as the orthographic camera.
        (camera.IsPerspective, camera.FieldOfView) = (perspective, 90);
        camera.Transform.Position = new(1, 1, -5);
        AddCard(SKColors.Red, 3, 2);

        var corner = camera.ToScreen(new(3, 2, 0));
        Assert.That(Vector3.Distance(corner, new(120, 60, 5)), Is.LessThan(1e-3f));
        Assert.That(GetPixel(122, 37), Is.EqualTo(SKColors.Red));
        Assert.That(GetPixel(118, 37), Is.EqualTo(SKColors.Black));
        Assert.That(GetPixel(122, 42), Is.EqualTo(SKColors.Black));
        Assert.That(Vector3.Distance(camera.ToWorld(new(corner.X, corner.Y)), new(3, 2, 0)), Is.LessThan(1e-4f));
        Assert.That(camera.GetVisibleArea(), Is.EqualTo(new Area(-9, -4, 20, 10)));
    }

    [Test]
    public void AMirroredCameraSwapsLeftAndRight([Values] bool perspective)
    {
        (camera.IsPerspective, camera.FieldOfView, camera.IsMirrored) = (perspective, 90, true);
        camera.Transform.Position = new(0, 0, -5);
        AddCard(SKColors.Red, 3, 0);
        Assert.That((GetPixel(65, 45), GetPixel(135, 45)), Is.EqualTo((SKColors.Red, SKColors.Black)));
        Assert.That(Vector3.Distance(camera.ToWorld(new(70, 50)), new(3, 0, 0)), Is.LessThan(1e-4f));
    }

    [Test]
    public void PerspectiveShrinksDistantObjectsAndHidesThoseBehindTheCamera()
    {
        (camera.IsPerspective, camera.FieldOfView) = (true, 90);
        AddCard(SKColors.Red, 1, 0, 10);
        AddCard(SKColors.Lime, -1, -1, -2);

        Assert.That(GetPixel(106, 47), Is.EqualTo(SKColors.Red));
        Assert.That(GetPixel(112, 47), Is.EqualTo(SKColors.Black));
        Assert.That(GetPixel(112, 37), Is.EqualTo(SKColors.Black), "an object behind the camera would appear here, mirrored");
        var behind = camera.ToScreen(new(3, 0, -2));
        Assert.That((behind.Z, behind.X > 100), Is.EqualTo((-2f, true)));
    }

    [Test]
    public void ADrawingTurnedAroundTheVerticalAxisAppearsMirrored()
    {
        AddCard(SKColors.Red).Transform.LocalRotation = Angles.Euler(new(0, 180, 0));
        Assert.That(GetPixel(95, 45), Is.EqualTo(SKColors.Red));
        Assert.That(GetPixel(105, 45), Is.EqualTo(SKColors.Black));
    }

    [Test]
    public void DrawingsAreSortedByLayerThenOrderThenDepthThenAge()
    {
        SKColor GetTopColor() => GetPixel(105, 45);

        AddCard(SKColors.Red);
        AddCard(SKColors.Lime);
        Assert.That(GetTopColor(), Is.EqualTo(SKColors.Lime), "the newest is on top");

        AddCard(SKColors.Blue, z: 0.01f);
        Assert.That(GetTopColor(), Is.EqualTo(SKColors.Lime), "the nearest is on top");
        AddCard(SKColors.Blue, z: 5, setUp: d => d.SortingOrder = 1);
        Assert.That(GetTopColor(), Is.EqualTo(SKColors.Blue), "the highest sorting order is on top");
        AddCard(SKColors.White, z: 9, setUp: d => (d.SortingLayer, d.SortingOrder) = (SortingLayer.Front, -7));
        Assert.That(GetTopColor(), Is.EqualTo(SKColors.White), "the front layer is on top");

        AddCard(SKColors.Red, setUp: d => d.SortingLayer = SortingLayer.Front).Layer = 3;
        camera.Layers = ~(1 << 3);
        Assert.That(GetTopColor(), Is.EqualTo(SKColors.White), "the camera doesn't show layer 3");
    }

    [Test]
    public void ASpriteIsPaintedAgainOnlyWhenItsNewSizeIsFinal()
    {
        int paintCount = 0;
        var sprite = new Sprite(new(74, 74), canvas => { paintCount++; canvas.Clear(SKColors.Red); });
        var spriteObject = stage.Add<SpriteDrawing>(d => d.Sprite = sprite).Object;

        for (int i = 0; i < 10; i++)
        {
            spriteObject.Position = new(i * 0.37f, 0, 0);
            Assert.That(GetPixel(100 + (int)(i * 3.7f), 50), Is.EqualTo(SKColors.Red));
        }
        Assert.That(paintCount, Is.EqualTo(1));

        for (int i = 0; i < 5; i++) { camera.HalfHeight -= 0.3f; GetPixel(0, 0); }
        Assert.That(paintCount, Is.EqualTo(1), "while the camera zooms, the picture is only stretched");

        for (int i = 0; i < 5; i++) GetPixel(0, 0);
        Assert.That(paintCount, Is.EqualTo(2));
    }

    [Test]
    public void ParticlesFlyAndDisappear()
    {
        var sparks = stage.Add<Particles>(p => (p.Bursts, p.Duration, p.Speed, p.Direction, p.Size) = ([(0, 50), (0.3f, 50)], 0.5f, 4, 0, 1));
        stage.Run(0.6);
        Assert.That((sparks.IsPlaying, sparks.IsAlive), Is.EqualTo((false, true)));
        Assert.That(GetPixel(124, 50).Red, Is.GreaterThan(0), "the first particles are 2.4 units to the right");
        Assert.That(GetPixel(100, 50), Is.EqualTo(SKColors.Black));
        stage.Run(1);
        Assert.That(sparks.IsAlive, Is.False);
    }
}
