using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using SkiaSharp;

namespace Kelthorn.Tests.Level;

public sealed class LevelTest
{
    /// <summary>Background colour that reveals any gap in the scenery.</summary>
    private static readonly SKColor gapColour = SKColors.Magenta;

    private HeadlessStage stage = null!;
    private LevelController level = null!;

    private static RoundCamera Camera => RoundCamera.I;

    [SetUp]
    public void SetUp()
    {
        stage = new HeadlessStage(480, 270);
        GameTemplates.Register();
        RoundCamera.Create();
        level = stage.Add<LevelController>();
    }

    [TearDown]
    public void TearDown() => stage.Dispose();

    [Test]
    public void PlatformsHaveTheRequestedDistance()
    {
        level.BuildLevel(22, [], World.Castle);
        var (left, right) = (level.GetArcherPoint(new(Side.Left, 0)), level.GetArcherPoint(new(Side.Right, 0)));
        Assert.That((left.X, right.X, left.Y - right.Y), Is.EqualTo((-11f, 11f, 0f)));
        Assert.That((level.BoundsXMin, level.BoundsXMax), Is.EqualTo((-19f, 19f)));
        Assert.That(stage.Stage.Physics.LineCast(left + Vector2.UnitY, left - Vector2.UnitY, GameLayers.HitBoxGeometryMask, out var ground));
        Assert.That(ground.Point.Y, Is.EqualTo(left.Y).Within(1e-3f), "the archer stands on the ground");
    }

    /// <summary>Bots and cameras trace a shot's trajectory until it hits something, so every trajectory must end at a collider.</summary>
    [Test]
    public void EveryShotHitsSomething([Values(0, 10, 45, 80, 90, 100, 170, -30)] int degrees, [Values(-5, 0, 5)] int wind)
    {
        level.BuildLevel(25, [], World.Ice);
        var start = level.GetArcherPoint(new(Side.Left, 0)) + new Vector2(0.5f, 1.4f);
        var end = MathUtils.TraceTrajectory(start, 13.5f, degrees * Angles.ToRadians, 5, wind * 0.25f, GameLayers.HitBoxGeometryMask, draw: false);
        Assert.That(end.Collider, Is.Not.Null);
    }

    /// <summary>Arrows that bounced off a shield used to fall through the floor and keep falling for the rest of the battle.</summary>
    [Test]
    public void ArrowsThatMissThePlatformsComeToRest()
    {
        level.BuildLevel(22, [], World.Swamp);
        Body[] arrows = [.. new[] { -15f, 0, 4, 15 }.Select(x =>
        {
            var arrow = new SceneObject("arrow") { Position = new(x, 12, 0), Layer = GameLayers.Arrow };
            arrow.Add(new CapsuleCollider { Start = new(-0.6f, 0), End = new(0.6f, 0), Radius = 0.05f });
            return arrow.Add(new Body { Velocity = new(0, -9) });
        })];
        Assert.That(stage.RunUntil(() => Array.TrueForAll(arrows, static arrow => arrow.IsAsleep), timeout: 10));
    }

    /// <summary>Checks the widest view and close-ups in all four corners of the level, for several aspect ratios.</summary>
    [Test]
    public void SceneryFillsTheScreenInEveryView([Values] World world)
    {
        stage.Stage.Renderer.Background = gapColour;
        level.BuildLevel(25, [], world);
        foreach (var (width, height) in new[] { (480, 270), (640, 270), (400, 300) })
        {
            stage.Stage.Screen.Resize(width, height);
            float widestSize = (float)height / width / 2 * level.Bounds.Width;

            foreach (var (position, size) in new[]
                { (Vector2.Zero, widestSize), (new(-99, -99), 2.5f), (new(99, -99), 2.5f), (new(-99, 99), 2.5f), (new(99, 99), 5) })
            {
                Camera.PlayRect = level.Bounds;
                Camera.SetSizeAndPosition(position, size);
                Camera.ShowAtOnce();
                stage.Frame();
                using var picture = SKBitmap.FromImage(stage.Stage.Renderer.Snapshot());
                Assert.That(picture.Pixels, Has.None.EqualTo(gapColour), $"{width} x {height} at {position}");
                if (position.Y <= 0)
                    Assert.That(GetGroundBrightness(picture), Is.All.LessThan(150), $"a gap in the ground, {width} x {height} at {position}");
            }
        }
    }

    /// <summary>
    /// Returns brightness samples from the bottom row of an image, from 0 to 255. Each sample is the darkest of 20 adjacent pixels, to
    /// ignore small bright objects such as snowflakes.
    /// </summary>
    private static IEnumerable<int> GetGroundBrightness(SKBitmap picture) =>
        Enumerable.Range(0, picture.Width)
            .Select(x => picture.GetPixel(x, picture.Height - 1))
            .Select(static c => (c.Red + c.Green + c.Blue) / 3)
            .Chunk(20).Select(static c => c.Min());
}
