/*
 * Checks the helpers that convert names, numbers, times, dates and characters, by comparing fixed
 * inputs with exact results. They are independent of each other, and the only shared state is
 * Typefaces.Language, which one test changes and restores.
 */
using System.Globalization;
using Kelthorn.Engine;

namespace Morvek.Common.Tests;

public sealed class TextTest
{
    /// <summary>
    /// A capital starts a new word after a small letter, and the last capital of a series belongs
    /// to the small letters after it, so XMLReader becomes xml_reader. Digits start no word and
    /// don't separate the next one. Several separators count as one, and leading ones are dropped.
    /// </summary>
    [TestCase("GameSaveLoaded", "game_save_loaded")]
    [TestCase("CamelCaseWithABBREVAndThenContinue", "camel_case_with_abbrev_and_then_continue")]
    [TestCase("XMLReader", "xml_reader")]
    [TestCase("ABTest", "ab_test")]
    [TestCase("S", "s")]
    [TestCase("Level10Reached", "level10reached")]
    [TestCase("Chest Gained", "chest_gained")]
    [TestCase("x--y", "x_y")]
    [TestCase("--x", "x")]
    [TestCase("A_B", "a_b")]
    [TestCase("", "")]
    public void NamesAreConvertedToSnakeCase(string text, string expected) => Assert.That(text.ToSnakeCase(), Is.EqualTo(expected));

    [Test]
    public void NumbersKeepDecimalsAndSeparateThousands()
    {
        string[] texts =
        [
            NumberFormatHelper.Format(999),
            NumberFormatHelper.Format(-1234567L),
            NumberFormatHelper.Format(1234.50m),
            NumberFormatHelper.Format(0.1f),
        ];
        // Thousands are separated by a thin space, U+2009. The decimal value keeps its trailing
        // zero because the type stores the number of decimals.
        Assert.That(texts, Is.EqualTo(new[] { "999", "-1\u2009234\u2009567", "1\u2009234.50", "0.1" }));
        Typefaces.Language = "de";
        // German changes the decimal separator to a comma but not the thin space. The finally
        // block restores English for the other tests.
        try { Assert.That(new[] { NumberFormatHelper.Format(1000), NumberFormatHelper.Format(1234.5f) }, Is.EqualTo(new[] { "1\u2009000", "1\u2009234,5" })); }
        finally { Typefaces.Language = "en"; }
    }

    [Test]
    public void TimesAreRoundedToSteps()
    {
        // 150 / 60 is 2.5, which rounds to 2, and 210 / 60 is 3.5, which rounds to 4.
        Assert.That(TimeSpan.FromSeconds(150).RoundToStep(60), Is.EqualTo(TimeSpan.FromSeconds(120)), "halfway values round to the even multiple");
        Assert.That(TimeSpan.FromSeconds(210).RoundToStep(60), Is.EqualTo(TimeSpan.FromSeconds(240)));
        var span = new TimeSpan(1, 2, 3, 4);
        Assert.That((span.Format(1), span.Format(1, TimeSpan.FromHours(5)), span.ToShortText()), Is.EqualTo(("01 02:03:04", "00 05:00:00", "(1 2:3:4)")));
    }

    [Test]
    public void DatesCanBeConvertedToIdsAndBack()
    {
        // The ID starts with the lower 32 bits of the ticks, followed by the next two groups of 16
        // bits, so the hexadecimal digits show where each part ends up.
        var date = new DateTime(0x08DC_1234_5678_9ABC);
        Assert.That(UniqueIdHelper.IdFromDate(date), Is.EqualTo("56789abc-1234-08dc-0000-000000000000"));
        Assert.That(UniqueIdHelper.DateFromId(UniqueIdHelper.IdFromDate(date)), Is.EqualTo(date));
        Assert.That(() => DateTimeHelper.ParseExact("1", "d", "no such culture"), Throws.InstanceOf<CultureNotFoundException>());
    }

    [Test]
    public void EastAsianCharactersAreDetected()
    {
        // The four East Asian characters come first. The last one is half of a surrogate pair,
        // which must be rejected without an error.
        const string characters = "\u3042\uD55C\u4E2D\uFF9Fa\u044F1\uD83D";
        Assert.That(characters.Select(CjkTextDetector.IsCjkChar), Is.EqualTo(new[] { true, true, true, true, false, false, false, false }));
    }
}
