using System.Collections.Concurrent;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>Texts in the game's typeface. Those that have been set are kept, since most stay the same from frame to frame.</summary>
public static class Letters
{
    private const int MaxCached = 2000;
    private static readonly ConcurrentDictionary<(string Text, float Size, bool Heavy, float Room, string Language), TextLayout> kept = new();

    /// <summary>The sizes that texts step down to when they have no room.</summary>
    private static readonly float[] sizes = [66, 40, 28, 23, 20];

    static Letters() => Open();

    /// <summary>Hands the game's typefaces to the engine. Done here by itself, but a program whose first text is the engine's own calls it at start.</summary>
    public static void Open()
    {
        Register(Typefaces.Regular, LookContent.Font("Wispling-Regular.ttf"));
        Register(Typefaces.Heavy, LookContent.Font("Wispling-Black.ttf"));

        static void Register(string name, string file) => Typefaces.Register(name, SKTypeface.FromFile(file) ?? throw new FileNotFoundException("There is no typeface.", file));
    }

    /// <inheritdoc cref="Typefaces.CanWrite"/>
    public static bool CanWrite(string text) => Typefaces.CanWrite(text);

    internal static TextLayout Set(string text, float size, bool heavy = true, float room = float.PositiveInfinity)
    {
        var key = (text, size, heavy, room, Typefaces.Language);
        if (kept.TryGetValue(key, out var layout)) return layout;
        if (kept.Count > MaxCached) kept.Clear();                // clocks and numbers never come back
        return kept.GetOrAdd(key, static k => new(k.Text, new() { Face = k.Heavy ? Typefaces.Heavy : Typefaces.Regular, Size = k.Size }, new(k.Room) { Even = true }));
    }

    public static float Width(string text, float size, bool heavy = true) => Set(text, size, heavy).Width;

    /// <summary>The largest size, up to <paramref name="size"/>, at which a text fits.</summary>
    public static float Fit(string text, float size, float room, bool heavy = true) => room == float.MaxValue ? size : Fit(size, room, s => Width(text, s, heavy));

    public static float Fit(float size, float room, Func<float, float> measure) => sizes.Where(s => s < size).Prepend(size).FirstOrDefault(s => measure(s) <= room, sizes[^1]);

    /// <summary>The text in lines of about the same length.</summary>
    public static List<string> Wrap(string text, float size, float room, bool heavy = false) =>
        [.. Set(text, size, heavy, room).Lines.Select(line => text[line.Start..line.End].TrimEnd())];

    /// <summary>Thousands apart by a thin space.</summary>
    public static string Number(int n) => n.ToString("#,0", Typefaces.Culture).Replace(Typefaces.Culture.NumberFormat.NumberGroupSeparator, "\u2009");
}
