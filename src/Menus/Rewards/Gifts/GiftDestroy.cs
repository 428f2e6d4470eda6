using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>
/// Animation of a gift that the player has just won. The gift appears and then flies into a free slot, or burns if no slot is free. The
/// caller sets the progress of each phase.
/// </summary>
internal sealed class GiftDestroy : UIScript
{
    /// <summary>Half the width of the gift's lid, first when the gift appears and then when it lands in a slot, in canvas units.</summary>
    private const float Radius = 62, LandedRadius = 0.26f * MenuParts.RowHeight;

    /// <summary>Distance from the top of a slot to the centre of the gift in it, in canvas units.</summary>
    private const float LandedY = 54;

    /// <summary>Maximum tilt of the gift during its flight, in degrees.</summary>
    private const float MaxTilt = -16;

    /// <summary>Height of the flight curve's control point above the higher end of the curve, in canvas units.</summary>
    private const float ArcHeight = 280;

    /// <summary>How far the gift rises while it appears, in canvas units.</summary>
    private const float RiseDistance = 24;

    /// <summary>Number of dots in the trail behind the flying gift.</summary>
    private const int DotCount = 9;

    private readonly PaperWorld world;
    private readonly Sketch picture;
    private readonly RectTransform origin;
    private int rarity;

    private GiftDestroy(PaperWorld world, Sketch picture, RectTransform origin) => (this.world, this.picture, this.origin) = (world, picture, origin);

    /// <summary>Creates the animation on a page. Gifts appear in the centre of <paramref name="origin"/>.</summary>
    public static GiftDestroy Build(PaperWorld world, RectTransform page, RectTransform origin)
    {
        var picture = new SceneObject("Gift", page).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        return picture.Object.Add(new GiftDestroy(world, picture, origin));
    }

    public void SetGift(GiftSettings gift) => rarity = GamePictures.RarityOf(Enum.Parse<GiftType>(gift.Name));

    /// <summary>Shows the gift at a given point in its appearance animation.</summary>
    /// <param name="progress">Animation progress, from 0 (invisible) to 1 (fully visible).</param>
    public void Show(float progress) => Draw(p =>
    {
        p.Canvas.SaveLayer(new SKPaint { ColorF = SKColorF.Empty.WithAlpha(progress) });
        Gift.Draw(p, StartPoint + P(0, RiseDistance * (1 - Ease.Out(progress))), Radius, rarity);
        p.Canvas.Restore();
    });

    /// <summary>
    /// Shows the gift at a given point in its flight to a slot. At the end of the flight, the slot itself shows the gift.
    /// </summary>
    /// <param name="to">The slot that receives the gift.</param>
    /// <param name="progress">Flight progress, from 0 to 1.</param>
    public void Fly(UIGiftOpener to, float progress)
    {
        if (progress >= 1)
        {
            Hide();
            to.SetHidden(false);
            to.PlayPressed();
            return;
        }

        Draw(p =>
        {
            SKPoint from = StartPoint;
            SKPoint goal = ToDrawing(to.Object.Rect, new(0, MenuParts.RowHeight / 2 - LandedY));
            SKPoint controlPoint = P((from.X + goal.X) / 2, MathF.Min(from.Y, goal.Y) - ArcHeight);
            float trailLength = MathF.Min(1, 3 * (1 - progress)); // the trail follows the gift into the slot
            for (int i = 0; i < DotCount; i++)
            {
                float behind = progress - (0.12f + i * 0.05f) * trailLength;
                if (behind <= 0) break;
                var dot = Disc(At(behind), 9 - i * 0.7f);
                p.Outline(p.Ink, 5, dot);
                p.Fill(p.World.Tone(0), dot);
            }

            var at = At(progress);
            p.Canvas.RotateDegrees(MaxTilt * MathF.Sin(progress * MathF.PI), at.X, at.Y);
            Gift.Draw(p, at, Lerp(Radius, LandedRadius, progress * progress), rarity);

            SKPoint At(float t) => Mul(from, (1 - t) * (1 - t)) + Mul(controlPoint, 2 * t * (1 - t)) + Mul(goal, t * t);
        });
    }

    /// <summary>Shows the gift at a given point in its burning animation.</summary>
    /// <param name="progress">Animation progress, from 0 to 1. At 1, nothing is left of the gift.</param>
    public void Burn(float progress)
    {
        if (progress >= 1) Hide();
        else Draw(p => BurningGift.Draw(p, StartPoint, Radius, rarity, progress));
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>Point where gifts appear, measured from the top left corner of this drawing.</summary>
    private SKPoint StartPoint => ToDrawing(origin, origin.Rect.Center);

    private void Draw(Action<Paper> draw)
    {
        Object.SetActive(true);
        picture.Drawer = (canvas, _) =>
        {
            using var p = new Paper(canvas, world);
            draw(p);
        };
    }

    /// <summary>
    /// Converts a point from a rectangle's local coordinates to this drawing's coordinates, which start at the top left corner.
    /// </summary>
    private SKPoint ToDrawing(RectTransform rect, Vector2 point)
    {
        var local = picture.Rect.ToLocal(rect.ToWorld(new(point, 0)));
        return P(local.X - picture.Rect.Rect.Left, picture.Rect.Rect.Top - local.Y);
    }
}
