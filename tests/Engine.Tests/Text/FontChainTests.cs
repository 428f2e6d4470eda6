using SkiaSharp;

namespace Kelthorn.Engine.Tests;

public sealed class FontChainTests
{
    private static readonly SKTypeface gameTypeface = SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "Fonts", "Wispling-Regular.ttf"));

    [Test]
    public void WithoutAnyFontTheTextIsEmpty()
    {
        foreach (var missingTypeface in new[] { null, SKTypeface.Empty })
        {
            var word = new FontChain(missingTypeface, "en", _ => missingTypeface).GetWord("abc");

            Assert.That(word.GlyphRuns, Is.Empty);
            Assert.That(word.Width, Is.Zero);
        }
    }

    [Test]
    public void ACharacterThatNoFontContainsIsShownAsABox()
    {
        var chain = new FontChain(gameTypeface, "ja", _ => null);
        Assert.That((chain.HasGlyphs("a b"), chain.HasGlyphs("a弓b")), Is.EqualTo((true, false)));
        var word = chain.GetWord("a弓b");

        Assert.That(word.GlyphRuns.SelectMany(stretch => stretch.Glyphs).Count(glyph => glyph == 0), Is.EqualTo(1));
        Assert.That(word.CaretPositions, Is.Ordered.And.Unique);
    }

    [Test]
    public void SystemFontsAreSearchedOnceForEachMissingCharacter()
    {
        var requestedCodePoints = new List<int>();
        var chain = new FontChain(gameTypeface, "ja", codePoint =>
        {
            requestedCodePoints.Add(codePoint);
            return null;
        });

        foreach (string text in new[] { "Bow", "弓", "弓矢", "矢 Лук", "e\u0301" }) chain.GetWord(text);

        Assert.That(requestedCodePoints, Is.EqualTo(new int[] { '弓', '矢' }));
    }

    [Test]
    public void HindiLettersAreJoined()
    {
        var system = SKFontManager.Default.MatchCharacter(null, ["hi"], 'क');
        if (system is null) Assert.Ignore("This system has no font for Hindi.");

        var word = new FontChain(gameTypeface, "hi").GetWord("क्ष");

        Assert.That(word.GlyphRuns.Single().Glyphs, Has.Length.EqualTo(1).And.None.Zero);
    }

    [Test]
    public void OnlyRecentTextsAreCached()
    {
        int createdCount = 0;
        var texts = new RecentTexts<int>(10, _ => ++createdCount);

        for (int i = 0; i < 100; i++)
        {
            texts.Get("often");
            texts.Get($"{i}");
        }
        Assert.That(createdCount, Is.EqualTo(101));

        texts.Get("0");
        Assert.That(createdCount, Is.EqualTo(102));
    }
}
