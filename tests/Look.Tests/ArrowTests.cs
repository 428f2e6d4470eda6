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

    /// <summary>The fuse is on top of the bomb.</summary>
    [Test]
    public void AnArcherWhoFacesLeftHoldsABombArrowTheRightWayUp()
    {
        using var bitmap = new SKBitmap(400, 400);
        using (var canvas = new SKCanvas(bitmap))
        using (var paper = new Paper(canvas, PaperWorld.Castle))
            Wispling.Aiming(0, Team.You, face: -1, arrow: ArrowKind.Bomb).Draw(paper, new(200, 380), head: 90);

        int FindTop(SKColor color) => Array.IndexOf(bitmap.Pixels, color) / bitmap.Width;
        Assert.That(FindTop(Element.Fire.Outer), Is.Positive.And.LessThan(FindTop(Element.Iron.Middle)));
    }
}
