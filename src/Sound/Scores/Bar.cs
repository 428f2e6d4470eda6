using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>One bar in a row of a .tune file, such as the notes of one musician.</summary>
internal sealed record Bar(BookLine Line, string Text)
{
    /// <summary>Calls back for each symbol in the bar, with the beat at which it starts and its length in beats.</summary>
    public void Read(float at, float length, Action<string, float, float> each) => Spread(Text, at, length, each);

    /// <summary>
    /// Divides the time equally between the symbols. A group in brackets counts as one symbol and divides its share again.
    /// </summary>
    private static void Spread(string text, float at, float length, Action<string, float, float> each)
    {
        var places = Places(text);
        for (int i = 0; i < places.Count; i++)
        {
            float from = at + length * i / places.Count;
            float share = length / places.Count;
            if (places[i] is ['(', .. var inner]) Spread(inner, from, share, each);
            else each(places[i], from, share);
        }
    }

    /// <summary>Splits a bar into its symbols. A group in brackets stays together, as "(" followed by the symbols in it.</summary>
    private static List<string> Places(string text)
    {
        List<string> places = [];
        int depth = 0;
        var words = new BookWords(text.Replace("(", " ( ").Replace(")", " ) "));
        while (!words.IsAtEnd)
        {
            string word = words.Next();
            if (word == ")" && --depth < 0) throw new FormatException("there is a ')' without a '('");
            if (depth > 0) places[^1] += " " + word;
            else if (word != ")") places.Add(word);
            if (word == "(") depth++;
        }
        if (depth > 0) throw new FormatException("a bracket is not closed");

        return places.Count > 0 ? places : throw new FormatException("a bar is empty; write '.' for a rest");
    }
}
