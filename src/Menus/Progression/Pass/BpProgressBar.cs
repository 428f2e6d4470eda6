using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>
/// Progress bar of a battle pass season, drawn as a road that connects the levels. The completed part is gold on a daylight background. A
/// marker with the archer's head shows the player's position.
/// </summary>
internal sealed class BpProgressBar : UIScript
{
    private const float Height = 36;
    private const float StripEdge = 5;
    private const float MoveSeconds = 0.5f;
    private const float DiscSize = 88;
    private const float HeadSize = 56;

    /// <summary>Maximum length of the pieces that the road and the daylight background are drawn in, in canvas units.</summary>
    private const float MaxPieceLength = 1000;

    /// <summary>Overlap between neighbouring pieces of the road or background, in canvas units.</summary>
    private const float PieceOverlap = 4;

    /// <summary>
    /// How far the road extends beyond the left edge of the scrolling content, in canvas units. Long enough for the widest window.
    /// </summary>
    private const float LeadLength = 1400;

    /// <summary>
    /// Minimum distance between the player's marker and a level, in canvas units. Keeps the marker from hiding the level number.
    /// </summary>
    private const float LevelMargin = 66;

    /// <summary>
    /// Minimum distance between the player's marker and the end of the road, in canvas units. Keeps the marker from disappearing behind the
    /// final reward.
    /// </summary>
    private const float EndMargin = 52;

    private readonly RectTransform strip, daylight, marker;
    private readonly BpProgressBarEffect effect;
    private readonly Painting head;
    private readonly float firstLevelX, roadEndX;
    private Tween? moveTween;

    /// <summary>Position of the player's marker, in canvas units from the left edge of the content.</summary>
    private float markerX;

    private BpProgressBar(
        RectTransform strip, RectTransform daylight, RectTransform marker, Painting head, BpProgressBarEffect effect, float firstLevelX, float roadEndX) =>
        (this.strip, this.daylight, this.marker, this.head, this.effect, this.firstLevelX, this.roadEndX) =
            (strip, daylight, marker, head, effect, firstLevelX, roadEndX);

    /// <summary>The displayed season level. It can lag behind the profile.</summary>
    public int ShownLevel { get; private set; }

    /// <summary>Creates the progress bar. Add the levels and rewards to the content afterwards, so they appear in front of it.</summary>
    /// <param name="make">Factory for graphics in the season's style.</param>
    /// <param name="content">Scrolling content that the progress bar is added to.</param>
    /// <param name="offsetY">Height of the road above the centre of the content, in canvas units.</param>
    /// <param name="firstLevelX">Position of the first level, in canvas units from the left edge of the content.</param>
    /// <param name="roadEndX">Position of the end of the road, in canvas units from the left edge of the content.</param>
    public static BpProgressBar Build(PageMaker make, RectTransform content, float offsetY, float firstLevelX, float roadEndX)
    {
        var daylight = new SceneObject("Day", content).Rect;
        Hang(daylight, 0, 0);
        var dawn = make.Paper.Paint(daylight, "Dawn", static (p, s) => Daybreak.Dawn(p, s.Y), "dawn", overhang: 0);
        Hang(dawn.Rect, -Daybreak.PlayerOffset, Daybreak.DawnWidth);
        for (float x = -Daybreak.PlayerOffset; x > -roadEndX - LeadLength; x -= MaxPieceLength - PieceOverlap)
            {
                var light = make.Paper.Paint(daylight, "Light", static (p, s) => Daybreak.Day(p, s.X, s.Y), "day", overhang: 0);
                Hang(light.Rect, x - MaxPieceLength + PieceOverlap, MaxPieceLength);
            }

        var road = new SceneObject("Road", content).Rect;
        road.Pivot = new(0, 0.5f);
        road.Anchor(0, 0.5f).AnchoredPosition = new(-LeadLength, offsetY);
        road.SizeDelta = new(roadEndX + LeadLength, Height);
        for (float x = 0; x < roadEndX + LeadLength; x += MaxPieceLength - PieceOverlap)
        {
            make.Paper.Paint(road, "Slot", static (p, s) => p.Hole(p.World.Tone(7.2f), 6, Box(-100, 0, s.X + 200, s.Y)), "road", overhang: 0)
                .Rect.Place(x, 0, MathF.Min(MaxPieceLength, roadEndX + LeadLength - x), Height);
        }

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

        var marker = make.Paper.Paint(
            road,
            "Player",
            static (p, s) => CardParts.Card(p, Disc(P(s.X / 2, s.Y / 2), s.X / 2), Team.You.Dark, 5, Team.You.Color),
            "season marker",
            overhang: 30).Rect;
        marker.Anchor(0, 0.5f).SizeDelta = new(DiscSize);
        var head = make.Paper.Paint(marker, "Head", static (p, s) =>
            ProfileManager.Profile.CustomizationProfile.currentCustomization.ToOutfit().Draw(p, P(s.X / 2 - 1, s.Y / 2 + 3), HeadSize), overhang: 80);
        head.Rect.Stretch();
        return road.Object.Add(new BpProgressBar(strip, daylight, marker, head, effect, firstLevelX, roadEndX));

        static void Hang(RectTransform rect, float x, float width)
        {
            rect.Pivot = new(0, 1);
            rect.AnchorMin = default;
            rect.AnchorMax = new(0, 1);
            rect.AnchoredPosition = new(x, 0);
            rect.SizeDelta = new(width, 0);
        }
    }

    /// <summary>Moves the player's marker to the given progress.</summary>
    /// <param name="level">Season level.</param>
    /// <param name="progress">Progress towards the next level, from 0 to 1.</param>
    /// <param name="animate">Whether to animate the movement.</param>
    public void SetLevel(int level, float progress, bool animate)
    {
        ShownLevel = level;
        float from = markerX;
        float levelPosition = firstLevelX + (level - 1) * BpProgressStep.Width;
        float to = MathF.Min(levelPosition + float.Lerp(LevelMargin, BpProgressStep.Width - LevelMargin, progress), roadEndX - EndMargin);

        moveTween?.Stop();
        if (animate)
        {
            effect.PlayLevelUp(from + LeadLength, to + LeadLength, MoveSeconds);
            moveTween = this.Tween(from, to, MoveSeconds, MoveMarker);
        }
        else MoveMarker(to);
    }

    /// <summary>Redraws the archer's head on the marker, because the player may have changed the archer's clothes.</summary>
    protected override void OnEnabled() => head.Redraw();

    private void MoveMarker(float to)
    {
        markerX = to;
        strip.SetWidth(to + LeadLength);
        marker.AnchoredPosition = new(to + LeadLength, 0);
        daylight.AnchoredPosition = new(to, 0);
    }
}
