using SkiaSharp;

namespace Kelthorn.Look.Tests;

public sealed class ItemTableTests
{
    [TestCase("[hats]", "line 1", "[hats]")]
    [TestCase("[head]\nCap X dome night", "line 2", "\"X\"")]
    [TestCase("[head]\n\nCap N dome night / domme gold", "line 3", "\"domme\"")]
    [TestCase("[head]\nCap N dome purple", "line 2", "\"purple\"")]
    [TestCase("[head]\nCap N dome night @0;.2", "line 2", "\"0;.2\"")]
    [TestCase("[head]\nCap N disc .1 night x5", "line 2", "\"x5\"")]
    [TestCase("[head]\nplain = dome $1\nCap N plain", "line 3", "\"plain\"")]
    [TestCase("[head]\nCap N dome night\nCap N dome gold", "line 3", "\"Cap\"")]
    [TestCase("[emoji]\nSmile N wispling eyes happy Hat 0,0 1 0", "line 2", "\"Hat\"")]
    public void MistakesAreReportedWithTheirLineAndWord(string text, params string[] parts)
    {
        var error = Assert.Throws<FormatException>(() => _ = new ItemTable(text, "items.txt"));

        foreach (string part in parts.Prepend("items.txt"))
            Assert.That(error!.Message, Does.Contain(part));
    }

    [Test]
    public void EverythingInTheTableCanBeDrawn()
    {
        Assert.That(Items.All, Has.Count.GreaterThan(200));
        foreach (Item item in Items.All.Values)
            foreach (int face in new[] { 1, -1 })
                AssertDrawn(item.Name, p =>
                {
                    if (item.Kind == ItemKind.Bow)
                        Bow.Draw(p, item, new(50, 50), 30, face, 0, 0.5f);
                    item.Draw(p, new(50, 50), 30, face, behind: true);
                    item.Draw(p, new(50, 50), 30, face);
                });
        foreach (Emoji emoji in Items.Emoji)
            for (float time = 0; time < emoji.Duration; time += 0.2f)
                AssertDrawn(emoji.Name, p => emoji.Draw(p, new(50, 50), 40, time, Team.You));
    }

    private static void AssertDrawn(string name, Action<Paper> draw)
    {
        using var bitmap = new SKBitmap(100, 100);
        using (var canvas = new SKCanvas(bitmap))
        using (var paper = new Paper(canvas, PaperWorld.Castle))
            draw(paper);
        Assert.That(bitmap.Pixels.Count(pixel => pixel.Alpha > 200), Is.GreaterThan(20), name);
    }
}
