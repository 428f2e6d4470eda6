namespace Kelthorn.Look.Tests;

public sealed class LettersTests
{
    [TestCase("Play", 66)]
    [TestCase("Play a duel", 40)]
    [TestCase("Play a duel with a friend", 28)]
    [TestCase("Play a duel with a friend who sits beside you", 20)]
    public void TextsShrinkUntilTheyFit(string text, float expected) => Assert.That(Letters.FitSize(text, 66, 330), Is.EqualTo(expected));

    [TestCase("Start it before a duel, and it opens while you shoot.", " ")]
    [TestCase("决斗前先拆上，射箭的时候它就开了。旗帜越好，每场决斗学到的越多。", "")]
    public void WrappedLinesFitAndHaveSimilarLengths(string text, string separator)
    {
        var lines = Letters.Wrap(text, 23, 330);

        Assert.That(string.Join(separator, lines), Is.EqualTo(text));
        Assert.That(lines, Has.Count.GreaterThan(1));
        var widths = lines.ConvertAll(line => Letters.Width(line, 23, heavy: false));
        Assert.That(widths, Has.All.InRange(200, 330));
    }
}
