using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>A thing in the light of its rarity, cut from paper: dragged to the side, it turns about its middle.</summary>
internal sealed class TurnedPrize : UIScript, IDraggable
{
    private const float DragDegrees = -0.5f, TurnSeconds = 0.2f, Light = 0.28f, Reach = 0.36f;

    private RectTransform figure = null!;
    private ShownPrize shown = new("", Prize.Coins(1));
    private float degrees;
    private Tween? turning;

    public static TurnedPrize Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject("Figure", parent);
        var turned = new TurnedPrize();
        make.Paper.Paint(place.Rect, "Light", () => turned.shown.Prize.Rank, static (p, s, rank) => Halo.Draw(p, Shape.Box(0, 0, s.X, s.Y, 16), Shape.P(s.X / 2, s.Y / 2), s.Y * Light, rank), "turned light")
            .Rect.Stretch();
        turned.figure = make.Paper.Paint(place.Rect, "Thing", () => turned.shown, static (p, s, shown) => shown.Prize.Draw(p, Shape.P(s.X / 2, s.Y / 2), s.Y * Reach), "turned thing").Rect.Stretch();
        place.Add<HitArea>();
        return place.Add(turned);
    }

    /// <param name="id">Tells it from all others.</param>
    public void Show(Prize prize, string id)
    {
        shown = new(id, prize);
        turning?.Stop();
        Turn(0);
    }

    public void OnBeginDrag(PointerEvent pointer) => turning?.Stop();

    public void OnDrag(PointerEvent pointer) => Turn(degrees + DragDegrees * pointer.CanvasDelta.X);

    /// <summary>It doesn't stay with its edge to the player.</summary>
    public void OnEndDrag(PointerEvent pointer) => turning = this.Tween(degrees, MathF.Round(degrees / 180) * 180, TurnSeconds, Turn);

    private void Turn(float to)
    {
        degrees = to;
        PaperMotion.TurnAside(figure, degrees);
    }
}
