using SkiaSharp;

namespace Kelthorn.Look.Tests;

public sealed class PolygonTests
{
    private const int Size = 400;
    private const float Margin = 2;

    /// <summary>
    /// Opacity difference above which a pixel counts as wrong, out of 255. The tolerance is high because Skia's own strokes can be off by a
    /// quarter of full opacity on curves.
    /// </summary>
    private const int MinError = 128;

    /// <summary>
    /// Enlarges the shapes of all items that archers can wear, and compares the results with outlines stroked by Skia. Some of the shapes
    /// are round, hollow or jagged, or have several pieces cut out.
    /// </summary>
    [Test]
    public void EnlargedShapesLookLikeStrokedOnes()
    {
        foreach (var item in Items.All.Values)
        {
            foreach (var piece in item.GetPieces(1))
            {
                SKPath stroke = Shape.Rim(piece.Shape, Margin), enlarged = Polygon.Grow(piece.Shape, Margin, 0.04f);
                using SKBitmap expected = Fill(piece.Shape, stroke), actual = Fill(piece.Shape, enlarged);
                int errorCount = 0;
                for (int i = 0; i < Size * Size; i++)
                    if (Math.Abs(expected.GetPixelSpan()[i] - actual.GetPixelSpan()[i]) > MinError) errorCount++;
                Assert.That(errorCount, Is.LessThan(4), $"{item.Name}, {piece.Shape.Bounds}");
            }
        }
    }

    private static SKBitmap Fill(params SKPath[] outlines)
    {
        var picture = new SKBitmap(new SKImageInfo(Size, Size, SKColorType.Alpha8));
        using var canvas = new SKCanvas(picture);
        using var ink = new SKPaint { IsAntialias = true };
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(Size / 2, Size / 2);
        foreach (var outline in outlines) canvas.DrawPath(outline, ink);
        return picture;
    }
}
