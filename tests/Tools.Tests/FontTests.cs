using Kelthorn.Tools.Font;

namespace Kelthorn.Tools.Tests;

[Platform("Linux", Reason = "Other systems may round curves differently.")]
public class FontTests
{
    [TestCase("Regular")]
    [TestCase("Black")]
    public void TheFontFilesAreUpToDate(string name)
    {
        byte[] savedFont = File.ReadAllBytes(Path.Combine(Repository.Content, "Fonts", $"Wispling-{name}.ttf"));

        byte[] newFont = Typeface.Build(Weight.All.Single(w => w.Name == name));

        Assert.That(newFont.AsSpan().SequenceEqual(savedFont), "The font files are out of date. Run tools/Font and check the letters.");
    }
}
