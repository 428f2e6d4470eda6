using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Tests;

public class FlagPictureTest
{
    private HeadlessStage stage = null!;

    [SetUp]
    public void Open() => stage = new();

    [TearDown]
    public void Close() => stage.Dispose();

    /// <summary>
    /// The flag's image is square, but it is stretched to the width of the flag. Stickers must still have the right proportions.
    /// </summary>
    [TestCase(0)]
    [TestCase(45)]
    [TestCase(90)]
    public void ABallIsRoundOnTheFlag(float angle)
    {
        using var picture = FlagPicture.Paint([CreateSticker(StickerType.StickerFootballBall, 0.5f, 0.5f, 0.3f, angle)]);
        using var bitmap = SKBitmap.FromImage(picture);
        var visiblePixels = bitmap.Pixels.Index().Where(static it => it.Item.Alpha > 200)
            .Select(static it => (X: it.Index % FlagPicture.Size, Y: it.Index / FlagPicture.Size)).ToArray();
        float width = (visiblePixels.Max(static it => it.X) - visiblePixels.Min(static it => it.X) + 1) * Flag.Aspect;
        float height = visiblePixels.Max(static it => it.Y) - visiblePixels.Min(static it => it.Y) + 1;
        Assert.That(width / height, Is.EqualTo(1).Within(0.04));
    }

    [Test]
    public void AFullFlagIsSmallEnoughToSendAndStaysTransparent()
    {
        var random = new Random(7);
        var types = Enum.GetValues<StickerType>()[1..];
        var layout = Enumerable.Range(0, FlagPicture.MaxStickers).Select(_ => CreateSticker(
            types[random.Next(types.Length)],
            random.NextSingle(),
            0.25f + random.NextSingle() * 0.75f,
            0.05f + random.NextSingle() * 0.1f,
            random.Next(360)));
        byte[] bytes = FlagPicture.Encode(FlagPicture.Paint([.. layout]));
        Assert.That(bytes, Has.Length.LessThan(24 * 1024));
        using var bitmap = SKBitmap.FromImage(FlagPicture.Decode(bytes)!);
        var pixels = bitmap.Pixels;
        Assert.That((pixels[..1000].Min(static it => it.Alpha), pixels.Max(static it => it.Alpha)), Is.EqualTo((0, 255)));
    }

    [Test]
    public void FlagsFromEarlierVersionsCanBeRead()
    {
        Assert.That(FlagPicture.IsBlank(Former(SKColors.Black)));
        Assert.That(FlagPicture.IsBlank(Former(SKColors.Orange)), Is.False);

        static SKImage Former(SKColor color)
        {
            using var surface = SKSurface.Create(new SKImageInfo(FlagPicture.Size, FlagPicture.Size));
            surface.Canvas.Clear(color);
            using var picture = surface.Snapshot();
            return FlagPicture.Decode(picture.Encode(SKEncodedImageFormat.Jpeg, 85).ToArray())!;
        }
    }

    [Test]
    public void InvalidStickersAreRemovedFromALayout()
    {
        var valid = CreateSticker(StickerType.StickerCat, 0.5f, 0.5f, 0.3f);
        Assert.That(
            FlagPicture.RemoveInvalid([valid with { PosX = float.NaN }, valid, valid with { Radius = float.PositiveInfinity }]),
            Is.EqualTo(new[] { valid }));
        Assert.That(FlagPicture.RemoveInvalid(Enumerable.Repeat(valid, 5000)), Has.Count.EqualTo(FlagPicture.MaxStickers));
    }

    private static StickerPositionData CreateSticker(StickerType type, float x, float y, float radius, float angle = 0) =>
        new((int)type, x, y, angle, default, default, radius);
}
