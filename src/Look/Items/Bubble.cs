using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// Draws archers' speech bubbles: a card with a strip in the speaker's team colour and a pointed tail. A sticker in the corner conveys the
/// mood, even to players who can't read the text.
/// </summary>
public static class Bubble
{
    /// <summary>Maximum width of a line of text, in canvas units.</summary>
    public const float MaxTextWidth = MaxWidth - 2 * TextPadding;

    /// <summary>Padding on the left and right of the text, in canvas units.</summary>
    public const float TextPadding = 30;

    /// <summary>Width and height of the square card behind an emoji, in canvas units.</summary>
    public const float EmojiCardSize = 205;

    /// <summary>Horizontal distance from the tip of the tail to the nearer side of the card, in canvas units.</summary>
    public const float TailOffset = 40;

    /// <summary>Vertical distance from the tip of the tail to the bottom of the card, in canvas units.</summary>
    public const float TailLength = 40;

    private const float MaxWidth = 400;
    private const float LineHeight = 34;
    private const float FontSize = 28;

    /// <summary>
    /// Draws a speech bubble with text. Its tail ends at the speaker's mouth. Long text wraps, and the card grows upwards.
    /// </summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="mouth">Position of the speaker's mouth.</param>
    /// <param name="side">1 for a speaker on the left of the screen, -1 for a speaker on the right.</param>
    /// <param name="text">The text.</param>
    /// <param name="mood">Sticker that conveys the mood, or null for none.</param>
    /// <param name="team">The speaker's team, which determines the strip's colour.</param>
    public static void DrawPhrase(Paper p, SKPoint mouth, int side, string text, Item? mood, Team team)
    {
        var lines = Wrap(text);
        float w = WidthOf(lines), h = 46 + LineHeight * lines.Count;
        SKPoint top = DrawCard(p, mouth, side, w, h, team);
        for (int i = 0; i < lines.Count; i++)
            p.Text(lines[i], top.X + w / 2, top.Y + 23 + LineHeight * (i + 0.78f), FontSize, p.Ink, SKTextAlign.Center);
        if (mood is not null) DrawMoodSticker(p, top, w, side, mood);
    }

    /// <summary>Draws a mood sticker on a card, at the top corner that is closer to the centre of the screen.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="top">Top left corner of the card.</param>
    /// <param name="w">Width of the card.</param>
    /// <param name="side">1 for a speaker on the left of the screen, -1 for a speaker on the right.</param>
    /// <param name="mood">The sticker.</param>
    public static void DrawMoodSticker(Paper p, SKPoint top, float w, int side, Item mood) =>
        Sticker.Draw(p, mood, top + P(side > 0 ? w - 4 : 4, 2), 26, side * 10);

    /// <summary>Draws a speech bubble with text, centred horizontally above the given point instead of a speaker's mouth.</summary>
    public static void DrawCentredPhrase(Paper p, SKPoint at, string text, Team team) =>
        DrawPhrase(p, at - P(WidthOf(Wrap(text)) / 2 - TailOffset, 0), 1, text, null, team);

    /// <summary>Draws a speech bubble with an animated emoji. Its tail ends at the speaker's mouth.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="mouth">Position of the speaker's mouth.</param>
    /// <param name="side">1 for a speaker on the left of the screen, -1 for a speaker on the right.</param>
    /// <param name="emoji">The emoji.</param>
    /// <param name="time">Seconds since the animation began.</param>
    /// <param name="team">The speaker's team, which determines the colour of the strip and of the emoji's scarf.</param>
    public static void DrawEmojiBubble(Paper p, SKPoint mouth, int side, Emoji emoji, float time, Team team)
    {
        SKPoint top = DrawCard(p, mouth, side, EmojiCardSize, EmojiCardSize, team);
        p.Canvas.Save();
        p.Canvas.Translate(top);
        DrawEmoji(p, emoji, time, team);
        p.Canvas.Restore();
    }

    /// <summary>Draws a bubble's animated emoji without the card. The top left corner of the card must be at the canvas origin.</summary>
    public static void DrawEmoji(Paper p, Emoji emoji, float time, Team team)
    {
        p.Canvas.Save();
        p.Canvas.ClipRect(SKRect.Create(-60, -60, EmojiCardSize + 120, EmojiCardSize + 60)); // only the bottom edge clips the emoji
        emoji.Draw(p, P(EmojiCardSize * 0.48f, EmojiCardSize * 0.57f), EmojiCardSize * 0.5f, time, team);
        p.Canvas.Restore();
    }

    /// <summary>Draws a bubble without any content. The top left corner of its card is at the canvas origin.</summary>
    /// <param name="p">Paper to draw on.</param>
    /// <param name="w">Width of the card.</param>
    /// <param name="h">Height of the card.</param>
    /// <param name="side">1 for a speaker on the left of the screen, -1 for a speaker on the right.</param>
    /// <param name="isSpeakerOffScreen">Whether the speaker is off screen. The tail then points to the side.</param>
    /// <param name="team">The speaker's team, which determines the strip's colour.</param>
    public static void DrawEmptyBubble(Paper p, float w, float h, int side, bool isSpeakerOffScreen, Team team)
    {
        if (!isSpeakerOffScreen)
        {
            DrawCard(p, P(side > 0 ? TailOffset : w - TailOffset, h + TailLength), side, w, h, team);
            return;
        }
        var tail = Moved(Thorn(default, 44, TailLength, side * 14), P(side > 0 ? 8 : w - 8, h / 2 + 6), -90 * side);
        CardParts.Card(p, Box(0, 0, w, h, Style.CornerRadius).With(tail), team.Color);
    }

    /// <summary>
    /// Draws a large bubble without any content, for a speaker on the left. The top left corner of its card is at the canvas origin. The
    /// tail ends 90 units to the left of the card and 12 units above its bottom edge.
    /// </summary>
    public static void DrawLargeBubble(Paper p, float w, float h, Team team)
    {
        using var tail = new SKPathBuilder();
        tail.MoveTo(24, h - 92);
        tail.QuadTo(-20, h - 68, -90, h - 12);
        tail.QuadTo(-40, h - 4, 24, h - 15);
        tail.Close();
        CardParts.Card(p, Box(0, 0, w, h, Style.CornerRadius).With(tail.Done()), team.Color, 9);
    }

    private static IReadOnlyList<string> Wrap(string text) => Letters.Wrap(text, FontSize, MaxWidth - 2 * TextPadding, heavy: true);

    private static float WidthOf(IReadOnlyList<string> lines) => lines.Max(static line => Letters.Width(line, FontSize)) + 2 * TextPadding;

    /// <summary>Draws a bubble's card and tail, and returns the top left corner of the card.</summary>
    private static SKPoint DrawCard(Paper p, SKPoint mouth, int side, float w, float h, Team team)
    {
        SKPoint top = mouth + P(side > 0 ? -TailOffset : TailOffset - w, -TailLength - h);
        var card = Box(top.X, top.Y, w, h, Style.CornerRadius);
        var tail = Thorn(P(mouth.X + side * 26, top.Y + h - 6), 44, -40, -side * 20);
        var all = card.With(tail);
        CardParts.Card(p, all, team.Color);
        return top;
    }
}
