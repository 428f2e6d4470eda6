using SkiaSharp;

namespace Kelthorn.Look.Tests;

public sealed class ArrowTests
{
    [Test]
    public void ArcArrowShowsASmallBonus()
    {
        using var bitmap = new SKBitmap(200, 200);
        using (var canvas = new SKCanvas(bitmap))
        using (var paper = new Paper(canvas, PaperWorld.Castle))
            Arrow.Draw(paper, new(100, 100), halfLength: 80, degrees: 0, ArrowKind.Arc, hasEdge: true, fill: 0.3f);
        Assert.That(bitmap.Pixels, Does.Contain(Style.Gold));
    }
}
