using Kelthorn.Tools.Font;

namespace Kelthorn.Tools.Tests;

[Platform("Linux", Reason = "Other systems may round curves differently.")]
public class FontTests
{
    [TestCase("Regular")]
    [TestCase("Black")]
    public void TheLettersStillGiveTheFontsOfTheGame(string name)
    {
        byte[] kept = File.ReadAllBytes(Path.Combine(Repository.Content, "Fonts", $"Wispling-{name}.ttf"));

        byte[] drawn = Typeface.Build(Weight.All.Single(w => w.Name == name));

        Assert.That(drawn.AsSpan().SequenceEqual(kept), "The font files are out of date. Run tools/Font and check the letters.");
    }
}
