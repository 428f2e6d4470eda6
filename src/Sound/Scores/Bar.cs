using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>What one player does in one bar, as it is written.</summary>
internal sealed record Bar(BookLine Line, string Text)
{
    /// <summary>Calls with each sign of the bar, the beat at which it begins, and its length.</summary>
    public void Read(float at, float length, Action<string, float, float> each) => Spread(Text, at, length, each);

    /// <summary>Signs share the time equally; those in brackets share one place.</summary>
    private static void Spread(string text, float at, float length, Action<string, float, float> each)
    {
        var places = Places(text);
        for (int i = 0; i < places.Count; i++)
        {
            float from = at + length * i / places.Count, share = length / places.Count;
            if (places[i] is ['(', .. var inner]) Spread(inner, from, share, each);
            else each(places[i], from, share);
        }
    }

    /// <summary>Signs, and brackets with all that stands in them: "(" and its inner signs.</summary>
    private static List<string> Places(string text)
    {
        List<string> places = [];
        int deep = 0;
        var words = new BookWords(text.Replace("(", " ( ").Replace(")", " ) "));
        while (!words.IsAtEnd)
        {
            string word = words.Next();
            if (word == ")" && --deep < 0) throw new FormatException("a bracket closes that was never opened");
            if (deep > 0) places[^1] += " " + word;
            else if (word != ")") places.Add(word);
            if (word == "(") deep++;
        }
        if (deep > 0) throw new FormatException("a bracket is not closed");
        return places.Count > 0 ? places : throw new FormatException("a bar is empty; '.' is a rest");
    }
}
