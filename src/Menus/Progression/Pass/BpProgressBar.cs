using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>The road itself: gold as far as the player has come, where he stands himself, and with him the day.</summary>
internal sealed class BpProgressBar : UIScript
{
    private const float Height = 36, StripEdge = 5, MoveSeconds = 0.5f;

    /// <summary>The ground is laid in pieces of this length, which lie a little over each other.</summary>
    private const float Piece = 1000, Seam = 4;

    /// <summary>The road goes on so far before its first level: beyond the edge of the widest window.</summary>
    private const float Before = 1400;

    /// <summary>Where the player stands between two levels: never on a stone, so that he hides no number.</summary>
    private const float FromStone = 66;

    /// <summary>So far before the end the player stands at last, never behind what is there.</summary>
    private const float FromEnd = 52;

    private const float DiscSize = 88, HeadSize = 56;

    private readonly RectTransform strip, day, marker;
    private readonly BpProgressBarEffect effect;
    private readonly Painting head;
    private readonly float first, last;
    private Tween? moving;
    private float end;

    private BpProgressBar(RectTransform strip, RectTransform day, RectTransform marker, Painting head, BpProgressBarEffect effect, float first, float last) =>
        (this.strip, this.day, this.marker, this.head, this.effect, this.first, this.last) = (strip, day, marker, head, effect, first, last);

    /// <summary>May lag behind the profile.</summary>
    public int ShownLevel { get; private set; }

    /// <param name="content">What stands on it comes after.</param>
    /// <param name="middle">Of the road, above the middle of the content.</param>
    /// <param name="first">Where the first level stands.</param>
    /// <param name="last">Where the road ends.</param>
    public static BpProgressBar Build(PageMaker make, RectTransform content, float middle, float first, float last)
    {
        var day = new SceneObject("Day", content).Rect;
        Hang(day, 0, 0);
        var dawn = make.Paper.Paint(day, "Dawn", static (p, s) => Daybreak.Draw(p, s.Y), "dawn", overhang: 0);
        Hang(dawn.Rect, -Daybreak.Here, Daybreak.Width);
        for (float x = -Daybreak.Here; x > -last - Before; x -= Piece - Seam)
            Hang(make.Paper.Paint(day, "Light", static (p, s) => Daybreak.Day(p, s.X, s.Y), "day", overhang: 0).Rect, x - Piece + Seam, Piece);

        var road = new SceneObject("Road", content).Rect;
        road.Pivot = new(0, 0.5f);
        road.Anchor(0, 0.5f).AnchoredPosition = new(-Before, middle);
        road.SizeDelta = new(last + Before, Height);
        for (float x = 0; x < last + Before; x += Piece - Seam)
            make.Paper.Paint(road, "Slot", static (p, s) => p.Hole(p.World.Tone(7.2f), 6, Box(-100, 0, s.X + 200, s.Y)), "road", overhang: 0).Rect.Place(x, 0, MathF.Min(Piece, last + Before - x), Height);
        var strip = new SceneObject("Strip", road).Add(new Sketch
        {
            Drawer = (canvas, s) =>
            {
                using var paper = new Paper(canvas, make.World);
                paper.Fill(Style.Gold, Box(0, 0, s.X, s.Y, s.Y / 2));
            },
            State = static () => null,
        }).Rect;
        strip.Place(0, StripEdge, 0, Height - 2 * StripEdge);
        var effect = BpProgressBarEffect.Build(make, road, StripEdge, Height - 2 * StripEdge);

        var marker = make.Paper.Paint(road, "Player", static (p, s) => CardParts.Card(p, Disc(P(s.X / 2, s.Y / 2), s.X / 2), Team.You.Dark, 5, Team.You.Color), "season marker", overhang: 30).Rect;
        marker.Anchor(0, 0.5f).SizeDelta = new(DiscSize);
        var head = make.Paper.Paint(marker, "Head", static (p, s) =>
            ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit().Draw(p, P(s.X / 2 - 1, s.Y / 2 + 3), HeadSize), overhang: 80);
        head.Rect.Stretch();
        return road.Object.Add(new BpProgressBar(strip, day, marker, head, effect, first, last));

        static void Hang(RectTransform rect, float x, float width)
        {
            (rect.Pivot, rect.AnchorMin, rect.AnchorMax) = (new(0, 1), default, new(0, 1));
            (rect.AnchoredPosition, rect.SizeDelta) = (new(x, 0), new(width, 0));
        }
    }

    /// <param name="part">Of the way to the next one.</param>
    public void SetLevel(int level, float part, bool animate)
    {
        ShownLevel = level;
        float from = end, to = MathF.Min(first + (level - 1) * BpProgressStep.Width + float.Lerp(FromStone, BpProgressStep.Width - FromStone, part), last - FromEnd);
        moving?.Stop();
        if (animate)
        {
            effect.PlayLevelUp(from + Before, to + Before, MoveSeconds);
            moving = this.Tween(from, to, MoveSeconds, MoveEnd);
        }
        else MoveEnd(to);
    }

    /// <summary>The player may wear something else by now.</summary>
    protected override void OnEnabled() => head.Redraw();

    private void MoveEnd(float to)
    {
        end = to;
        strip.SetWidth(to + Before);
        marker.AnchoredPosition = new(to + Before, 0);
        day.AnchoredPosition = new(to, 0);
    }
}
