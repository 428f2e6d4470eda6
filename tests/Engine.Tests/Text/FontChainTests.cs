using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class FontChainTests
{
    private static readonly SKTypeface own = SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "Fonts", "Wispling-Regular.ttf"));

    [Test]
    public void WithoutAnyFontTextIsEmptyAndNothingBreaks()
    {
        foreach (var none in new[] { null, SKTypeface.Empty })
        {
            var word = new FontChain(none, "en", _ => none).Word("abc");

            Assert.That(word.Stretches, Is.Empty);
            Assert.That(word.Width, Is.Zero);
        }
    }

    [Test]
    public void ALetterThatNoFontHasShowsAsABox()
    {
        var chain = new FontChain(own, "ja", _ => null);
        Assert.That((chain.Has("a b"), chain.Has("a弓b")), Is.EqualTo((true, false)));
        var word = chain.Word("a弓b");

        Assert.That(word.Stretches.SelectMany(stretch => stretch.Glyphs).Count(glyph => glyph == 0), Is.EqualTo(1));
        Assert.That(word.Carets, Is.Ordered.And.Unique);
    }

    [Test]
    public void TheSystemIsAskedOnceForASignAndNeverForOwnLetters()
    {
        var asked = new List<int>();
        var chain = new FontChain(own, "ja", code =>
        {
            asked.Add(code);
            return null;
        });

        foreach (string text in new[] { "Bow", "弓", "弓矢", "矢 Лук", "e\u0301" }) chain.Word(text);

        Assert.That(asked, Is.EqualTo(new int[] { '弓', '矢' }));
    }

    [Test]
    public void HindiLettersJoin()
    {
        var system = SKFontManager.Default.MatchCharacter(null, ["hi"], 'क');
        if (system is null) Assert.Ignore("This system has no font for Hindi.");

        var word = new FontChain(own, "hi").Word("क्ष");

        Assert.That(word.Stretches.Single().Glyphs, Has.Length.EqualTo(1).And.None.Zero);
    }

    [Test]
    public void OnlyTheLatestTextsAreKept()
    {
        int made = 0;
        var texts = new RecentTexts<int>(10, _ => ++made);

        for (int i = 0; i < 100; i++)
        {
            texts.Get("often");
            texts.Get($"{i}");
        }
        Assert.That(made, Is.EqualTo(101));

        texts.Get("0");
        Assert.That(made, Is.EqualTo(102));
    }
}
