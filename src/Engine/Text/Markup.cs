using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Text format that applies from one character up to the next run.</summary>
/// <param name="Start">Index of the first character.</param>
/// <param name="Fonts">Typeface of the run, with its fallback fonts.</param>
/// <param name="Scale">Font size relative to the text's own.</param>
/// <param name="Color">Colour of the run, or null for the text's own.</param>
internal readonly record struct TextRun(int Start, FontChain Fonts, float Scale, SKColor? Color);

/// <summary>
/// Reads the tags of rich text: <c>&lt;color=#RRGGBB&gt; &lt;size=30&gt; &lt;size=120%&gt; &lt;b&gt; &lt;style=Name&gt;</c>, each closed by
/// its name, and <c>&lt;br&gt;</c>. A style stands for other tags, so <c>&lt;/color&gt;</c> also closes a colour that comes from a style.
/// Anything else between angle brackets is shown as text.
/// </summary>
public static class Markup
{
    private static readonly ConcurrentDictionary<string, string> styles = new();

    /// <summary>Defines a style as a series of opening tags, as in <c>Define("RarityEpic", "&lt;color=#A040FF&gt;")</c>.</summary>
    public static void Define(string style, string opening) => styles[style] = opening;

    /// <summary>Returns a text whose tags are shown as typed. Use it for player names and other untrusted text within rich text.</summary>
    public static string Escape(string text) => text.Replace("<", "<\u2060"); // word joiner: invisible, and no tag starts with it

    internal static (string Text, List<TextRun> Runs) Plain(string text, TextStyle style) =>
        (text, [new(0, Typefaces.Chain(style.Face, style.Language), 1, null)]);

    internal static (string Text, List<TextRun> Runs) Read(string source, TextStyle style) =>
        source.Contains('<') ? new Reader(style).Read(source) : Plain(source, style);

    private readonly record struct Look(string Face, float Scale, SKColor? Color);

    private sealed class Reader(TextStyle style)
    {
        private readonly StringBuilder text = new();
        private readonly List<TextRun> runs = [];
        private readonly List<(string Tag, Look Before)> open = [];
        private Look look = new(style.Face, 1, null);
        private bool inStyle;

        public (string, List<TextRun>) Read(string source)
        {
            StartRun();
            Append(source);
            return (text.ToString(), runs);
        }

        private void Append(string source)
        {
            for (int i = 0; i < source.Length;)
            {
                int end = source[i] == '<' ? source.IndexOf('>', i) : -1;
                if (end > 0 && Apply(source[(i + 1)..end])) i = end + 1;
                else text.Append(source[i++]);
            }
        }

        private bool Apply(string tag)
        {
            switch (tag.ToLowerInvariant().Split('=', 2))
            {
                case ["br"]: text.Append('\n'); return true;
                case ["b"]: return Open("b", look with { Face = Typefaces.Heavy });
                case ["color", var value]: return Color(value) is { } color && Open("color", look with { Color = color });
                case ["size", var value]: return Scale(value) is { } scale && Open("size", look with { Scale = scale });
                case ["style", _] when !inStyle: return OpenStyle(tag[6..]); // style names are case-sensitive
                case [['/', .. var name]] when name is "b" or "color" or "size" or "style": return Close(name);
                default: return false;
            }
        }

        private bool Open(string tag, Look next)
        {
            open.Add((tag, look));
            look = next;
            return StartRun();
        }

        private bool OpenStyle(string name)
        {
            open.Add(("style", look));
            inStyle = true;
            if (styles.TryGetValue(name, out string? opening)) Append(opening);
            inStyle = false;
            return true;
        }

        private bool Close(string tag)
        {
            int last = open.FindLastIndex(o => o.Tag == tag);
            if (last < 0) return true;

            var before = open[last].Before;
            if (tag == "style") open.RemoveRange(last, open.Count - last);
            else open.RemoveAt(last);

            look = tag switch
            {
                "b" => look with { Face = before.Face },
                "color" => look with { Color = before.Color },
                "size" => look with { Scale = before.Scale },
                _ => before,
            };
            return StartRun();
        }

        private bool StartRun()
        {
            if (runs.Count > 0 && runs[^1].Start == text.Length) runs.RemoveAt(runs.Count - 1);
            runs.Add(new(text.Length, Typefaces.Chain(look.Face, style.Language), look.Scale, look.Color));
            return true;
        }

        private static SKColor? Color(string value) => value.Length == 7 && SKColor.TryParse(value, out var color) ? color : null;

        private float? Scale(string value)
        {
            if (!float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out float size)) return null;
            if (size <= 0 || !float.IsFinite(size)) return null;

            bool isPercentage = value.EndsWith('%');
            return size / (isPercentage ? 100 : style.Size);
        }
    }
}
