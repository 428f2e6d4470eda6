using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A run of text with a single format. It ends where the next run starts.</summary>
/// <param name="Start">Index of the run's first character.</param>
/// <param name="Fonts">Typeface of the run, including its fallback fonts.</param>
/// <param name="Scale">Font size relative to the base font size.</param>
/// <param name="Color">Colour of the run, or null for the default text colour.</param>
internal readonly record struct TextRun(int Start, FontChain Fonts, float Scale, SKColor? Color);

/// <summary>
/// Parses rich text with the tags <c>&lt;br&gt; &lt;b&gt; &lt;color=#RRGGBB&gt; &lt;size=30&gt; &lt;size=120%&gt; &lt;style=Name&gt;</c>.
/// All except <c>&lt;br&gt;</c> have a closing tag, such as <c>&lt;/b&gt;</c>. A style stands for a series of opening tags, so
/// <c>&lt;/color&gt;</c> also closes a colour set by a style. Unknown tags are shown as text.
/// </summary>
public static class Markup
{
    private static readonly ConcurrentDictionary<string, string> styles = new();

    /// <summary>Defines a style as a series of opening tags, as in <c>DefineStyle("RarityEpic", "&lt;color=#A040FF&gt;")</c>.</summary>
    public static void DefineStyle(string style, string openingTags) => styles[style] = openingTags;

    /// <summary>
    /// Escapes text so that any markup tags in it are shown as typed. Use this to insert player names and other untrusted text into rich
    /// text.
    /// </summary>
    public static string Escape(string text) => text.Replace("<", "<\u2060"); // word joiner: invisible, and no tag starts with it

    internal static (string Text, List<TextRun> Runs) ReadPlain(string text, TextStyle style) =>
        (text, [new(0, Typefaces.GetChain(style.Face, style.Language), 1, null)]);

    internal static (string Text, List<TextRun> Runs) Read(string source, TextStyle style) =>
        source.Contains('<') ? new Reader(style).Read(source) : ReadPlain(source, style);

    private readonly record struct TextFormat(string Face, float Scale, SKColor? Color);

    private sealed class Reader(TextStyle style)
    {
        private readonly StringBuilder text = new();
        private readonly List<TextRun> runs = [];
        private readonly List<(string Tag, TextFormat Before)> openTags = [];
        private TextFormat format = new(style.Face, 1, null);
        private bool isInStyle;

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
                if (end > 0 && TryApply(source[(i + 1)..end])) i = end + 1;
                else text.Append(source[i++]);
            }
        }

        private bool TryApply(string tag)
        {
            switch (tag.ToLowerInvariant().Split('=', 2))
            {
                case ["br"]: text.Append('\n'); return true;
                case ["b"]: return Open("b", format with { Face = Typefaces.Heavy });
                case ["color", var value]: return Color(value) is { } color && Open("color", format with { Color = color });
                case ["size", var value]: return Scale(value) is { } scale && Open("size", format with { Scale = scale });
                case ["style", _] when !isInStyle: return OpenStyle(tag[6..]); // style names are case-sensitive
                case [['/', .. var name]] when name is "b" or "color" or "size" or "style": return Close(name);
                default: return false;
            }
        }

        private bool Open(string tag, TextFormat next)
        {
            openTags.Add((tag, format));
            format = next;
            return StartRun();
        }

        private bool OpenStyle(string name)
        {
            openTags.Add(("style", format));
            isInStyle = true;
            if (styles.TryGetValue(name, out string? openingTags)) Append(openingTags);
            isInStyle = false;
            return true;
        }

        private bool Close(string tag)
        {
            int last = openTags.FindLastIndex(o => o.Tag == tag);
            if (last < 0) return true;

            var before = openTags[last].Before;
            if (tag == "style") openTags.RemoveRange(last, openTags.Count - last);
            else openTags.RemoveAt(last);

            format = tag switch
            {
                "b" => format with { Face = before.Face },
                "color" => format with { Color = before.Color },
                "size" => format with { Scale = before.Scale },
                _ => before,
            };
            return StartRun();
        }

        private bool StartRun()
        {
            if (runs.Count > 0 && runs[^1].Start == text.Length) runs.RemoveAt(runs.Count - 1);
            runs.Add(new(text.Length, Typefaces.GetChain(format.Face, style.Language), format.Scale, format.Color));
            return true;
        }

        private static SKColor? Color(string value) => value.Length == 7 && SKColor.TryParse(value, out var color) ? color : null;

        private float? Scale(string value)
        {
            if (!float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out float size))
                return null;
            if (size <= 0 || !float.IsFinite(size)) return null;

            bool isPercentage = value.EndsWith('%');
            return size / (isPercentage ? 100 : style.Size);
        }
    }
}
