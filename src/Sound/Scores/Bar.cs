using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>One bar of notes, chords or dynamic markings in a .tune file.</summary>
internal sealed record Bar(BookLine Line, string Text)
{
    /// <summary>Passes each symbol in the bar to a callback, with its start and length in beats.</summary>
    public void Read(float startBeat, float length, Action<string, float, float> onSymbol) => Distribute(Text, startBeat, length, onSymbol);

    /// <summary>
    /// Passes each symbol to the callback, dividing the time equally between them. A group in brackets counts as one symbol, and its time
    /// is subdivided in the same way.
    /// </summary>
    private static void Distribute(string text, float startBeat, float length, Action<string, float, float> onSymbol)
    {
        var items = Split(text);
        for (int i = 0; i < items.Count; i++)
        {
            float itemStart = startBeat + length * i / items.Count;
            float itemLength = length / items.Count;
            if (items[i] is ['(', .. var inner]) Distribute(inner, itemStart, itemLength, onSymbol);
            else onSymbol(items[i], itemStart, itemLength);
        }
    }

    /// <summary>Splits a bar into its symbols. A group in brackets stays together, as "(" followed by its symbols.</summary>
    private static List<string> Split(string text)
    {
        List<string> items = [];
        int depth = 0;
        var words = new WordReader(text.Replace("(", " ( ").Replace(")", " ) "));
        while (!words.IsAtEnd)
        {
            string word = words.ReadWord();
            if (word == ")" && --depth < 0) throw new FormatException("there is a ')' without a '('");
            if (depth > 0) items[^1] += " " + word;
            else if (word != ")") items.Add(word);
            if (word == "(") depth++;
        }
        if (depth > 0) throw new FormatException("a bracket is not closed");

        return items.Count > 0 ? items : throw new FormatException("a bar is empty; write '.' for a rest");
    }
}
