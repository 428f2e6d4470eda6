using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Rewards;

/// <summary>A gift that was won: it comes out, and flies into its place, or burns because there is none. Each movement is told how far it is.</summary>
internal sealed class GiftDestroy : UIScript
{
    private const float Radius = 62, Landed = 0.26f * MenuParts.Size, LandedTop = 54, Tilt = -16, Arc = 280, Below = 24;
    private const int Dots = 9;

    private readonly PaperWorld world;
    private readonly Sketch picture;
    private readonly RectTransform origin;
    private int rarity;

    private GiftDestroy(PaperWorld world, Sketch picture, RectTransform origin) => (this.world, this.picture, this.origin) = (world, picture, origin);

    /// <param name="origin">Where gifts come out: the middle of this rectangle.</param>
    public static GiftDestroy Build(PaperWorld world, RectTransform page, RectTransform origin)
    {
        var picture = new SceneObject("Gift", page).Add(new Sketch { Drawer = static (_, _) => { } });
        picture.Rect.Stretch();
        return picture.Object.Add(new GiftDestroy(world, picture, origin));
    }

    public void SetGift(GiftSettings gift) => rarity = GamePictures.RarityOf(Enum.Parse<GiftType>(gift.Name));

    /// <param name="way">From 0 to 1, as in all that follows.</param>
    public void Show(float way) => Draw(p =>
    {
        p.Canvas.SaveLayer(new SKPaint { ColorF = SKColorF.Empty.WithAlpha(way) });
        Gift.Draw(p, Start + P(0, Below * (1 - Ease.Out(way))), Radius, rarity);
        p.Canvas.Restore();
    });

    public void Fly(UIGiftOpener to, float way)
    {
        if (way >= 1)
        {
            Hide();
            to.SetHidden(false);
            to.PlayPressed();
            return;
        }
        Draw(p =>
        {
            SKPoint from = Start, goal = PlaceOf(to.Object.Rect, new(0, MenuParts.Size / 2 - LandedTop)), over = P((from.X + goal.X) / 2, MathF.Min(from.Y, goal.Y) - Arc);
            for (int i = 0; i < Dots; i++)
            {
                float behind = way - 0.12f - i * 0.05f;
                if (behind <= 0) break;
                var dot = Disc(At(behind), 9 - i * 0.7f);
                p.Outline(p.Ink, 5, dot);
                p.Fill(p.World.Tone(0), dot);
            }
            var at = At(way);
            p.Canvas.RotateDegrees(Tilt * MathF.Sin(way * MathF.PI), at.X, at.Y);
            Gift.Draw(p, at, Lerp(Radius, Landed, way * way), rarity);

            SKPoint At(float t) => Mul(from, (1 - t) * (1 - t)) + Mul(over, 2 * t * (1 - t)) + Mul(goal, t * t);
        });
    }

    public void Burn(float way)
    {
        if (way >= 1) Hide();
        else Draw(p => BurningGift.Draw(p, Start, Radius, rarity, way));
    }

    public void Hide() => Object.SetActive(false);

    private SKPoint Start => PlaceOf(origin, origin.Rect.Center);

    private void Draw(Action<Paper> draw)
    {
        Object.SetActive(true);
        picture.Drawer = (canvas, _) =>
        {
            using var p = new Paper(canvas, world);
            draw(p);
        };
    }

    private SKPoint PlaceOf(RectTransform rect, Vector2 point)
    {
        var local = picture.Rect.ToLocal(rect.ToWorld(new(point, 0)));
        return P(local.X - picture.Rect.Rect.Left, picture.Rect.Rect.Top - local.Y);
    }
}
