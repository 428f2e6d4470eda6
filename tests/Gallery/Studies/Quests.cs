/*
 * Draws the quests page of the pass from a fixed table of three columns with three quests each.
 * Draw borrows the background sheets and the header from Pass, so both pages change together, then
 * places the cards by column and row. Card reads the kind of quest from its values: no text is an
 * empty place, NeedsPass a locked one, Goal 0 a film to watch, and the rest show progress.
 */
using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Studies;

/// <summary>The other page of the pass: what to do for stars, in three columns that each start again at their own time.</summary>
internal static class Quests
{
    /// <summary>Goal 0: watched, not counted. Without a text the place is empty until the column starts again.</summary>
    private sealed record Quest(
        string Text, int Stars, int Done = 0, int Goal = 0, ArrowKind? Arrow = null, Icon Icon = Icon.Star, bool NeedsPass = false);

    /// <summary>
    /// Time is ready-made text, shown over the column and again in an empty place.
    /// </summary>
    private sealed record Column(string Name, string Time, params Quest[] Quests);

    private static readonly Column[] Columns =
    [
        new(
            "Daily", "7:42:10", new("Hit the head 5 times", 50, 4, 5, null, Icon.Head),
            new("Deal 1\u2009200 damage with fire arrows", 80, 450, 1200, ArrowKind.Fire),
            new("Shoot 10 ice arrows", 120, 0, 10, ArrowKind.Ice, NeedsPass: true)),
        new(
            "This season", "4 days", new("Deal 9\u2009000 damage", 200, 7400, 9000, ArrowKind.Plain),
            new("Deal 3\u2009000 damage with bombs", 250, 900, 3000, ArrowKind.Bomb),
            new("Shoot 40 split arrows", 300, 12, 40, ArrowKind.Cluster, NeedsPass: true)),
        new(
            "From sponsors", "7:42:10", new("Watch a short film", 40, Icon: Icon.Video), new("Watch a short film", 40, Icon: Icon.Video),
            new("", 0)),
    ];

    /// <summary>
    /// Three cards end at 280 + 3 * 232 + 2 * 24 = 1024; a fourth would need another layout.
    /// </summary>
    private const float Top = 280, High = 232, Gap = 24;

    public static void Draw(Paper p)
    {
        PaperWorld w = p.World;
        p.Canvas.Clear(w.Tone(7));
        // From right to left, as each sheet begins at the left edge and would cover the narrower
        // ones if it came later.
        for (int i = 2; i >= 0; i--)
            Pass.Day(p, 420 + i * 620, 6.45f + i * 0.18f, i + 3);
        p.Grain();
        Pass.Header(p, 1);
        // The page less two margins and two gaps of 32, in three parts. The 3 and the 2 are tied
        // to the number of columns.
        float wide = (Style.W - 2 * Style.Side - 2 * 32) / 3;
        for (int i = 0; i < Columns.Length; i++)
        {
            float x = Style.Side + i * (wide + 32);
            p.Text(Columns[i].Name, x + 8, Top - 32, 40, w.Tone(0));
            Parts.Tagged(p, Icon.Clock, Columns[i].Time, x + wide - 8, Top - 34, 28, w.Tone(2), SKTextAlign.Right);
            for (int k = 0; k < Columns[i].Quests.Length; k++)
                Card(p, Columns[i].Quests[k], x, Top + k * (High + Gap), wide, Columns[i].Time);
        }
    }

    private static void Card(Paper p, Quest q, float x, float y, float w, string time)
    {
        var card = Box(x, y, w, High, Style.Round);
        var window = Box(x + 14, y + 14, 132, High - 28, 14);
        // Has to come first: an empty place has Goal 0 too and would otherwise get a button to
        // watch.
        if (q.Text == "")
        {
            p.Hole(p.World.Tone(7), 8, card);
            Parts.Tagged(p, Icon.Clock, time, x + w / 2, y + High / 2 + 14, 40, p.World.Tone(3), SKTextAlign.Center);
            return;
        }
        Parts.Card(p, card, q.NeedsPass ? Style.GoldDark : p.World.Tone(4), 6, q.NeedsPass ? Rarity.Worlds[3].Tone(1) : null);
        p.Hole(p.World.Tone(6.2f), 5, window);
        SKPoint picture = P(x + 80, y + High / 2 - 24);
        // Arrow decides, since Icon has a default and cannot show that it was left out.
        if (q.Arrow is ArrowKind kind)
            Arrow.Draw(p, picture, 50, 45, kind, false);
        else
            Icons.Draw(p, q.Icon, picture, 38);
        Parts.Tagged(p, Icon.Star, q.Stars.ToString(), x + 80, y + High - 32, 28, p.World.Tone(0), SKTextAlign.Center);

        // The window ends at 146, so text starts 24 after it and stops 24 before the edge.
        float text = x + 170, room = w - 170 - 24;
        p.Lines(q.Text, text, y + 52, 28, p.Ink, room, heavy: true);
        float foot = y + High - 24 - 72;
        // The pass is asked before the goal, so a locked quest hides its count, such as 0 of 10.
        if (q.NeedsPass)
            Parts.Button(p, text, foot, room, 72, "Needs the pass", icon: Icon.Lock);
        else if (q.Goal == 0)
            Parts.Button(p, text, foot, room, 72, "Watch", icon: Icon.Video);
        else
        {
            // The 92 taken off are the swap button of 72 and a gap of 20.
            Parts.Count(p, text, foot + 17, room - 92, 44, q.Done, q.Goal, Style.Gold);
            Parts.Button(p, x + w - 24 - 72, foot, Icon.Swap);
        }
    }
}
