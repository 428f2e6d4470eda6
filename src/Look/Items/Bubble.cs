using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// What archers say: a card with the speaker's strip and a thorn for a tail. A sticker in the corner tells the mood to those who can't read
/// the words.
/// </summary>
public static class Bubble
{
    /// <summary>Of phrases, the widest one's text and what is free beside it; of moods, the whole card.</summary>
    public const float WidestText = Widest - 2 * Pad, Pad = 30, MoodSize = 205;

    /// <summary>From the end of the tail to the card: outwards, and to its nearer edge.</summary>
    public const float Lead = 40, TailLength = 40;

    private const float Widest = 400, Step = 34, Size = 28;

    /// <summary>
    /// <paramref name="mouth"/> is where the tail points, <paramref name="side"/> 1 for a speaker on the left. Long texts wrap, and the
    /// card grows upwards.
    /// </summary>
    /// <param name="mood">Null if nothing tells it.</param>
    public static void Phrase(Paper p, SKPoint mouth, int side, string text, Item? mood, Team team)
    {
        var lines = Wrap(text);
        float w = WidthOf(lines), h = 46 + Step * lines.Count;
        SKPoint top = Card(p, mouth, side, w, h, team);
        for (int i = 0; i < lines.Count; i++)
            p.Text(lines[i], top.X + w / 2, top.Y + 23 + Step * (i + 0.78f), Size, p.Ink, SKTextAlign.Center);
        if (mood is not null) Mark(p, top, w, side, mood);
    }

    /// <summary>Tells the mood of a card.</summary>
    /// <param name="top">The card's upper left corner.</param>
    public static void Mark(Paper p, SKPoint top, float w, int side, Item mood) => Sticker.Draw(p, mood, top + P(side > 0 ? w - 4 : 4, 2), 26, side * 10);

    /// <summary>A card without a speaker: it stands over the place that it points at.</summary>
    public static void Alone(Paper p, SKPoint at, string text, Team team) => Phrase(p, at - P(WidthOf(Wrap(text)) / 2 - Lead, 0), 1, text, null, team);

    public static void Moving(Paper p, SKPoint mouth, int side, Emoji emoji, float time, Team team)
    {
        SKPoint top = Card(p, mouth, side, MoodSize, MoodSize, team);
        p.Canvas.Save();
        p.Canvas.Translate(top);
        Mood(p, emoji, time, team);
        p.Canvas.Restore();
    }

    /// <summary>What moves on a card, from its upper left corner.</summary>
    public static void Mood(Paper p, Emoji emoji, float time, Team team)
    {
        p.Canvas.Save();
        p.Canvas.ClipRect(SKRect.Create(-60, -60, MoodSize + 120, MoodSize + 60));       // only the lower edge cuts
        emoji.Draw(p, P(MoodSize * 0.48f, MoodSize * 0.57f), MoodSize * 0.5f, time, team);
        p.Canvas.Restore();
    }

    /// <summary>A card that something else is written on, from its upper left corner.</summary>
    /// <param name="isFromBeyond">Its speaker is out of sight: the tail points to the side.</param>
    public static void Ground(Paper p, float w, float h, int side, bool isFromBeyond, Team team)
    {
        if (!isFromBeyond)
        {
            Card(p, P(side > 0 ? Lead : w - Lead, h + TailLength), side, w, h, team);
            return;
        }
        var tail = Moved(Thorn(default, 44, TailLength, side * 14), P(side > 0 ? 8 : w - 8, h / 2 + 6), -90 * side);
        CardParts.Card(p, Box(0, 0, w, h, Style.Round).With(tail), team.Color);
    }

    /// <summary>The card of a large one, from its upper left corner. Its speaker stands on the left, where the tail ends 90 before the card and 12 above its foot.</summary>
    public static void Beside(Paper p, float w, float h, Team team)
    {
        using var tail = new SKPathBuilder();
        tail.MoveTo(24, h - 92);
        tail.QuadTo(-20, h - 68, -90, h - 12);
        tail.QuadTo(-40, h - 4, 24, h - 15);
        tail.Close();
        CardParts.Card(p, Box(0, 0, w, h, Style.Round).With(tail.Done()), team.Color, 9);
    }

    private static IReadOnlyList<string> Wrap(string text) => Letters.Wrap(text, Size, Widest - 2 * Pad, heavy: true);

    private static float WidthOf(IReadOnlyList<string> lines) => lines.Max(static line => Letters.Width(line, Size)) + 2 * Pad;

    /// <summary>The card stands 40 above the mouth and reaches from it to the middle of the screen.</summary>
    private static SKPoint Card(Paper p, SKPoint mouth, int side, float w, float h, Team team)
    {
        SKPoint top = mouth + P(side > 0 ? -Lead : Lead - w, -TailLength - h);
        var card = Box(top.X, top.Y, w, h, Style.Round);
        var tail = Thorn(P(mouth.X + side * 26, top.Y + h - 6), 44, -40, -side * 20);
        var all = card.With(tail);
        CardParts.Card(p, all, team.Color);
        return top;
    }
}
