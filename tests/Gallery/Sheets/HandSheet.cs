using Kelthorn.Look;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Gallery.Sheets;

/// <summary>Reference sheet of the hand that guides players through the tutorial.</summary>
internal static class HandSheet
{
    public static readonly IReadOnlyList<Entry> Entries = [new("hand", PaperWorld.Training, Draw)];

    private static void Draw(Paper p)
    {
        const float x = 620, y = 150, w = 400, h = 420, gap = 20;
        Board.DrawTitle(p, "The guide's hand", "comes after 2 s without the right press; its fingertip lies on the target");

        Board.DrawPanel(p, 60, y, 540, 2 * h + gap, "Three times as large", "light paper, an ink edge as arrows have, your cuff", b =>
        {
            b.Canvas.Save();
            b.Canvas.Translate(250, 400);
            b.Canvas.Scale(3);
            GuideHand.Draw(b, default);
            b.Canvas.Restore();
        });

        DrawExample(0, 0, "Points", "10 high, tilted by 24 degrees", static (b, at) =>
        {
            DrawPlayButton(b, at);
            GuideHand.Draw(b, at + P(40, 14));
        });
        DrawExample(1, 0, "Taps", "0.08 s down, 0.15 up, every 2 s", static (b, at) =>
        {
            DrawPlayButton(b, at);
            GuideHand.Draw(b, at + P(40, 14), lift: GuideHand.PressedLift);
        });
        DrawExample(2, 0, "Pulls", "closed, 20 high, along the way", static (b, at) =>
        {
            DrawnString.Draw(b, at + P(130, -40), at + P(-60, 20), 36, 1, canShoot: true, gripAngle: 0, stripeOffset: 0, Team.You);
            GuideHand.Draw(b, at + P(-60, 20), lift: GuideHand.DraggingLift, isClosed: true);
        });
        DrawExample(0, 1, "From above", "to what lies at the lower edge", static (b, at) =>
        {
            for (int i = 0; i < 3; i++) Hud.Slot(b, at.X - 138 + i * Hud.SlotSpacing, at.Y + 60, (ArrowKind)i, i, i == 0);
            GuideHand.Draw(b, at + P(14, 80), GuideHand.FromAbove);
        });
        DrawExample(1, 1, "From the left", "to the lower right corner", static (b, at) =>
        {
            CardParts.Card(b, Box(at.X + 90, at.Y + 70, Style.MinTouchSize, Style.MinTouchSize, Style.CornerRadius), b.World.Tone(3.4f));
            Icons.DrawFlat(b, Icon.Magnifier, at + P(126, 106), 20, b.Ink);
            GuideHand.Draw(b, at + P(112, 94), GuideHand.FromLeft);
        });
        DrawExample(2, 1, "On dark paper", "the same", static (b, at) =>
        {
            b.Fill(b.World.Tone(7), Box(at.X - w / 2, at.Y - 120, w, h));
            Icons.Draw(b, Icon.Quiver, at, 40);
            GuideHand.Draw(b, at + P(14, 22));
        });

        static void DrawPlayButton(Paper b, SKPoint at)
        {
            CardParts.Card(b, Box(at.X - 130, at.Y - 44, 260, 88, Style.CornerRadius), Style.GoldDark, faceColor: Style.Gold);
            b.Text("Play", at.X, at.Y + 14, 40, b.Ink, SKTextAlign.Center);
        }

        void DrawExample(int column, int row, string name, string caption, Action<Paper, SKPoint> draw)
        {
            float left = x + column * (w + gap);
            float top = y + row * (h + gap);
            Board.DrawPanel(p, left, top, w, h, name, caption, b => draw(b, P(left + w / 2, top + 220)));
        }
    }
}
