using SkiaSharp;

namespace Kelthorn.Look.Tests;

public sealed class SceneryTests
{
    private static readonly SKPoint leftFeet = new(165, 772), rightFeet = new(1755, 772);

    private static IEnumerable<TestCaseData> Arenas => PaperWorld.Arenas.Select(world => new TestCaseData(world).SetArgDisplayNames(world.Name));

    /// <summary>Archers are drawn in dark ink, so they are hard to see in front of a dark background.</summary>
    [TestCaseSource(nameof(Arenas))]
    public void ArchersStandOutFromTheBackground(PaperWorld world)
    {
        using SKImage picture = Paper.Render(world, p => Scenery.DrawArena(p, new(5, 0.3f), leftFeet, rightFeet));
        using SKBitmap bitmap = SKBitmap.FromImage(picture);
        foreach (SKPoint feet in new[] { leftFeet, rightFeet })
        {
            var contrasts = new List<double>();
            for (float y = feet.Y - 270; y < feet.Y - 4; y += 4)
                for (float x = feet.X - 90; x <= feet.X + 90; x += 4)
                    contrasts.Add(Contrast(bitmap.GetPixel((int)x, (int)y), world.Ink));
            contrasts.Sort();
            Assert.That(contrasts[contrasts.Count / 2], Is.GreaterThan(8), $"median contrast between the archer at {feet} and the background");
            Assert.That(
                contrasts[contrasts.Count / 10], Is.GreaterThan(6.5),
                $"10th percentile of the contrast between the archer at {feet} and the background");
        }
    }

    /// <summary>The game redraws the sky around each cloud, so a cloud would erase another one that comes too close.</summary>
    [TestCaseSource(nameof(Arenas))]
    public void CloudsKeepApartAndReappearOutOfSight(PaperWorld world)
    {
        var view = new SKRect(-80, 0, Style.W + 80, Style.H); // the camera can shift the sky by up to 80
        for (int time = 0; time < 400; time++)
        {
            SKRect[] areas = [.. world.Scenery.Clouds.Select(cloud => cloud.GetArea(time))];
            SKRect[] nextAreas = [.. world.Scenery.Clouds.Select(cloud => cloud.GetArea(time + 1))];
            for (int i = 0; i < areas.Length; i++)
            {
                Assert.That(areas.Skip(i + 1).Any(areas[i].IntersectsWith), Is.False, $"cloud {i} touches another one after {time} s");
                bool jumps = nextAreas[i].Left < areas[i].Left, isInView = areas[i].IntersectsWith(view) || nextAreas[i].IntersectsWith(view);
                Assert.That(jumps && isInView, Is.False, $"cloud {i} jumps after {time} s");
            }
        }
    }

    /// <summary>The wind turns the windmill, so its angle depends on all the wind so far and not just on the current one.</summary>
    [Test]
    public void WindmillDoesNotJumpWhenTheWindChanges()
    {
        byte[] before = Draw(wind: 0.3f), after = Draw(wind: 0.4f);
        Assert.That(after, Is.EqualTo(before));

        static byte[] Draw(float wind)
        {
            using SKImage picture = Paper.Render(PaperWorld.Training, p => Scenery.DrawWorld(p, new(Time: 60, wind) { WindOffset = 18 }));
            using SKPixmap pixels = picture.PeekPixels();
            return pixels.GetPixelSpan().ToArray();
        }
    }

    /// <summary>
    /// The volcano's dragon must only turn round where players can't see it, and its special moves must begin and end smoothly.
    /// </summary>
    [Test]
    public void DragonDoesNotJump([Range(0, 9)] int seed)
    {
        const float frame = 1 / 60f, margin = 200;          // further outside the canvas, the whole dragon is out of sight
        float maxDistance = 0, maxTurn = 0;
        DragonPose last = GetPose(0);
        for (float time = frame; time < 200; time += frame)
        {
            DragonPose pose = GetPose(time);
            if (IsVisible(pose) || IsVisible(last))
            {
                maxDistance = MathF.Max(maxDistance, (pose.At - last.At).Length);
                maxTurn = MathF.Max(maxTurn, (pose.Forward - last.Forward).Length + MathF.Abs(pose.Roll - last.Roll));
            }
            last = pose;
        }
        Assert.That(maxDistance, Is.LessThan(8), "canvas units per frame");
        Assert.That(maxTurn, Is.LessThan(0.2f), "radians per frame");

        DragonPose GetPose(float time)
        {
            var (flight, flightTime) = DragonFlight.Find(new(time, 0) { Seed = seed });
            return flight.GetPose(flightTime);
        }

        static bool IsVisible(DragonPose pose) => pose.At.X is > -margin and < Style.W + margin;
    }

    /// <summary>
    /// Outlines are created on first use and then shared, so several threads may try to create the same one at the same time.
    /// </summary>
    [Test]
    public void SceneryCanBeDrawnOnSeveralThreadsAtOnce()
    {
        PaperWorld newWorld = PaperWorld.Jungle with { Scenery = new Jungle() };
        var parallelPictures = new byte[8][];
        Parallel.For(0, parallelPictures.Length, i => parallelPictures[i] = Draw());
        byte[] singlePicture = Draw();
        Assert.That(parallelPictures, Has.All.EqualTo(singlePicture));

        byte[] Draw()
        {
            using SKImage picture = Paper.Render(newWorld, p =>
            {
                p.Canvas.Scale(0.25f);
                Scenery.DrawWorld(p, new(3, 0.3f));
                for (int i = 0; i < 4; i++)
                    Wispling.Aiming(i * 20, Team.You, Outfit.Of("HatWizard", "BowSquid")).Draw(p, new(300 + i * 400, 800), 60 + i * 30);
            }, Style.W / 4, Style.H / 4);
            using SKPixmap pixels = picture.PeekPixels();
            return pixels.GetPixelSpan().ToArray();
        }
    }

    private static double Contrast(SKColor paper, SKColor ink) => (Luminance(paper) + 0.05) / (Luminance(ink) + 0.05);
    private static double Luminance(SKColor c) => 0.2126 * Linear(c.Red) + 0.7152 * Linear(c.Green) + 0.0722 * Linear(c.Blue);
    private static double Linear(byte channel) => channel / 255.0 is var s && s <= 0.04045 ? s / 12.92 : Math.Pow((s + 0.055) / 1.055, 2.4);
}
