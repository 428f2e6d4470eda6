namespace Kelthorn.Engine.Tests;

public sealed class LineBreaksTests
{
    [TestCase("Only one  gift", "Only |one  |gift")]
    [TestCase("a\nb\r\n\nc", "a\n|b\r\n|\n|c")]
    [TestCase("ice-cold -5 2-3 x-", "ice-|cold |-5 |2-3 |x-")]
    [TestCase("12\u2009500 prêt\u00A0?", "12\u2009500 |prêt\u00A0?")]
    [TestCase("决斗（前）先拆，上。", "决|斗|（前）|先|拆，|上。")]
    [TestCase("ちょっと「待つ」ー1枚", "ちょっ|と|「待|つ」ー|1|枚")]
    [TestCase("Lv.3弓 か\u3099く", "Lv.3|弓 |か\u3099|く")]
    [TestCase("결투 전에", "결투 |전에")]
    [TestCase("𠮷野家", "𠮷|野|家")]
    public void LinesBreakOnlyWhereReadersExpectIt(string text, string expected)
    {
        var pieces = new List<string>();
        for (int start = 0, end; start < text.Length; start = end)
        {
            end = LineBreaks.FindNext(text, start);
            pieces.Add(text[start..end]);
        }

        Assert.That(string.Join('|', pieces), Is.EqualTo(expected));
    }
}
