using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class TextLayoutTests
{
    private const string Sentence = "Only one gift opens at a time. Start it before a duel.";
    private static readonly TextStyle style = new() { Size = 20 };

    private static string[] GetLines(TextLayout layout) => [.. layout.Lines.Select(line => layout.Text[line.Start..line.End])];

    [Test]
    public void LinesFitTheWidthAndKeepTheWholeText()
    {
        using var layout = new TextLayout(Sentence, style, new TextConstraints(150));

        Assert.That(layout.Lines, Has.Count.GreaterThan(2));
        Assert.That(layout.Width, Is.LessThanOrEqualTo(150));
        Assert.That(string.Concat(GetLines(layout)), Is.EqualTo(Sentence));
    }

    [Test]
    public void ATextFitsOnOneLineAtItsPreferredSize([Values(13, 20, 33.3f)] float size)
    {
        using var unconstrained = new TextLayout(Sentence, style with { Size = size });
        var constraints = new TextConstraints(unconstrained.PreferredWidth, unconstrained.PreferredHeight) { MinFontSize = 5 };
        using var layout = new TextLayout(Sentence, style with { Size = size }, constraints);

        Assert.That(layout.Lines, Has.Count.EqualTo(1));
        Assert.That(layout.FontSize, Is.EqualTo(size));
    }

    [Test]
    public void AWordThatIsTooWideIsSplitBetweenLetters()
    {
        using var layout = new TextLayout("a e\u0301e\u0301e\u0301e\u0301e\u0301e\u0301 b", style, new TextConstraints(30));

        Assert.That(layout.Width, Is.LessThanOrEqualTo(30));
        Assert.That(GetLines(layout), Has.None.StartsWith("\u0301"));
        Assert.That(string.Concat(GetLines(layout)), Is.EqualTo(layout.Text));
    }

    [Test]
    public void TextShrinksUntilItFits()
    {
        var constraints = new TextConstraints(150, 50) { MinFontSize = 5 };
        using var layout = new TextLayout(Sentence, style, constraints);
        using var tight = new TextLayout(Sentence, style, constraints with { Height = 4 });

        Assert.That(layout.FontSize, Is.InRange(8, 19));
        Assert.That(layout.Height, Is.LessThanOrEqualTo(50.1f));
        Assert.That(layout.PreferredHeight, Is.GreaterThan(50));
        Assert.That(tight.FontSize, Is.EqualTo(5));
    }

    [Test]
    public void TextShrinksBeforeAWordIsSplit()
    {
        using var layout = new TextLayout("Weiterspielen", style, new TextConstraints(90, 200) { MinFontSize = 5 });

        Assert.That(layout.Lines, Has.Count.EqualTo(1));
        Assert.That(layout.FontSize, Is.LessThan(20));
    }

    [TestCase("身につける物、シール、|相手へのひとこと。", 260)]
    [TestCase("お金持ちのお店は、|今日もお休みです。", 200)]
    [TestCase("你的进度存在这里，|也存在你的文件夹里。", 220)]
    [TestCase("経験値がたまります。|決闘は、数えます。", 201)]
    [TestCase("ひとこと、猫\n|", 260)]
    public void LinesWithoutSpacesBreakBetweenWords(string lines, float width)
    {
        if (!Typefaces.CanWrite("お")) Assert.Ignore("This system has no font for Japanese.");
        using var layout = new TextLayout(lines.Replace("|", ""), style, new TextConstraints(width));

        Assert.That(string.Join('|', GetLines(layout)), Is.EqualTo(lines));
        Assert.That(layout.Width, Is.LessThanOrEqualTo(width));
    }

    [Test]
    public void ANumberStaysOnTheLineOfItsLabel()
    {
        using var line = new TextLayout("Damage per turn:", style);
        using var layout = new TextLayout("Damage per turn: 3. Turns left: 3.", style, new TextConstraints(line.Width));

        Assert.That(GetLines(layout), Has.None.StartsWith("3"));
    }

    [TestCase(true, 50)]
    [TestCase(false, 30)]
    public void TextThatDoesNotFitEndsInAnEllipsis(bool wrap, float height)
    {
        using var shortened = new TextLayout(Sentence, style, new TextConstraints(150, height) { Wrap = wrap, HasEllipsis = true });
        using var whole = new TextLayout("Only one", style, new TextConstraints(150, height) { Wrap = wrap, HasEllipsis = true });

        Assert.That(shortened.Width, Is.LessThanOrEqualTo(150));
        Assert.That(shortened.Height, Is.LessThanOrEqualTo(height));
        Assert.That(shortened.Lines[^1].End, Is.LessThan(Sentence.Length));
        Assert.That(whole.Lines[0].End, Is.EqualTo(8));
    }

    [TestCase(SKTextAlign.Left, VerticalAlign.Top, 0, 0)]
    [TestCase(SKTextAlign.Center, VerticalAlign.Middle, 0.5f, 0.5f)]
    [TestCase(SKTextAlign.Right, VerticalAlign.Bottom, 1, 1)]
    public void TextIsAlignedAccordingToItsStyle(SKTextAlign align, VerticalAlign vertical, float x, float y)
    {
        var alignedStyle = style with { Align = align, VerticalAlign = vertical };
        using var boxed = new TextLayout("gift", alignedStyle, new TextConstraints(200, 100));
        using var unconstrained = new TextLayout("gift", alignedStyle);

        Assert.That(boxed.Lines[0].X, Is.EqualTo((200 - boxed.Width) * x).Within(0.01));
        Assert.That(boxed.Lines[0].Top, Is.EqualTo((100 - boxed.Height) * y).Within(0.01));
        Assert.That(unconstrained.Lines[0].X, Is.EqualTo(-unconstrained.Width * x).Within(0.01));
        Assert.That(unconstrained.Lines[0].Top, Is.EqualTo(-unconstrained.Height * y).Within(0.01));
    }

    [Test]
    public void AllDigitsHaveTheSameWidth([Values(Typefaces.Regular, Typefaces.Heavy)] string face)
    {
        var widths = Enumerable.Range(0, 100).Select(n => new TextLayout($"{n:00}", style with { Face = face }).Width);

        Assert.That(widths.Max() - widths.Min(), Is.LessThan(0.01));
    }

    [TestCase("Yes, we AV!", 0f)]
    [TestCase("Two lines\nof text \n", 0f)]
    [TestCase("A sentence that goes over some lines", 90f)]
    [TestCase("e\u0301te\u0301 ёлка", 0f)]
    public void ACaretPositionLeadsBackToItsIndex(string text, float width)
    {
        using var layout = new TextLayout(text, style, width > 0 ? new TextConstraints(width) : null);
        int[] characterIndices = [.. System.Globalization.StringInfo.ParseCombiningCharacters(text), text.Length];

        foreach (int index in characterIndices)
        {
            var caret = layout.GetCaret(index);
            Assert.That(layout.IndexAt(caret.Left, caret.MidY), Is.EqualTo(index));
        }
    }

    [Test]
    public void ACaretIsNeverInsideACharacter()
    {
        using var layout = new TextLayout("xe\u0301y", style);

        Assert.That(layout.GetCaret(2).Left, Is.EqualTo(layout.GetCaret(1).Left));
        Assert.That(layout.GetCaret(3).Left, Is.GreaterThan(layout.GetCaret(1).Left + 5));
        Assert.That(layout.IndexAt(layout.GetCaret(3).Left - 1, 10), Is.EqualTo(3));
    }

    [Test]
    public void OnlyTextWithoutItsOwnColourIsRecoloured()
    {
        using var layout = new TextLayout("<color=#FF0000>WW</color>WW", style with { Face = Typefaces.Heavy }, rich: true);
        using var surface = SKSurface.Create(new SKImageInfo(120, 40));
        surface.Canvas.Clear(SKColors.White);

        layout.Draw(surface.Canvas, 5, 5, SKColors.Blue);
        using var picture = SKBitmap.FromImage(surface.Snapshot());

        float border = 5 + layout.GetCaret(2).Left;
        for (int x = 0; x < 120; x++)
        {
            var column = Enumerable.Range(0, 40).Select(y => picture.GetPixel(x, y)).ToList();
            if (x < border - 1) Assert.That(column, Has.None.Matches<SKColor>(c => c.Red < 200));
            if (x > border + 1) Assert.That(column, Has.None.Matches<SKColor>(c => c.Blue < 200));
        }
        Assert.That(picture.Pixels, Has.Some.EqualTo(SKColors.Red).And.Some.EqualTo(SKColors.Blue));
    }

    [Test]
    public void SeveralThreadsCanDrawTheSameTexts()
    {
        string[] texts = [.. Enumerable.Range(0, 3000).Select(i => $"Text {i % 700} with <b>words</b> {i}")];
        float[] MeasureWidths() => [.. texts.Select(text => new TextLayout(text, style, rich: true).Width)];
        float[] expected = MeasureWidths();

        Parallel.For(0, 8, _ =>
        {
            using var surface = SKSurface.Create(new SKImageInfo(100, 40));
            Assert.That(MeasureWidths(), Is.EqualTo(expected));
            foreach (string text in texts.Take(200)) new TextLayout(text, style with { OutlineWidth = 1 }).Draw(surface.Canvas, 0, 0);
        });
    }
}
