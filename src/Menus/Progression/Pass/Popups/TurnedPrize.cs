using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Picture of a prize, lit in the colour of its rarity. The player can drag the prize to turn it about its vertical axis.
/// </summary>
internal sealed class TurnedPrize : UIScript, IDraggable
{
    /// <summary>Rotation per canvas unit of dragging, in degrees.</summary>
    private const float DragDegrees = -0.5f;

    private const float TurnSeconds = 0.2f;

    /// <summary>Radius of the innermost ring of light, as a fraction of the picture's height.</summary>
    private const float Light = 0.28f;

    /// <summary>Radius of the prize, as a fraction of the picture's height.</summary>
    private const float Reach = 0.36f;

    private RectTransform figure = null!;
    private ShownPrize shown = new("", Prize.Coins(1));
    private float degrees;
    private Tween? turning;

    public static TurnedPrize Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject("Figure", parent);
        var turned = new TurnedPrize();
        make.Paper.Paint(
            place.Rect, "Light", () => turned.shown.Prize.Rank,
            static (p, s, rank) => Halo.Draw(p, Shape.Box(0, 0, s.X, s.Y, 16), Shape.P(s.X / 2, s.Y / 2), s.Y * Light, rank), "turned light").Rect.Stretch();
        turned.figure = make.Paper.Paint(
            place.Rect, "Thing", () => turned.shown,
            static (p, s, shown) => shown.Prize.Draw(p, Shape.P(s.X / 2, s.Y / 2), s.Y * Reach), "turned thing").Rect.Stretch();
        place.Add<HitArea>();
        return place.Add(turned);
    }

    /// <summary>Shows a prize, facing the player.</summary>
    /// <param name="prize">The prize to show.</param>
    /// <param name="id">Key of the cached picture. Prizes that look different need different keys.</param>
    public void Show(Prize prize, string id)
    {
        shown = new(id, prize);
        turning?.Stop();
        Turn(0);
    }

    public void OnBeginDrag(PointerEvent pointer) => turning?.Stop();

    public void OnDrag(PointerEvent pointer) => Turn(degrees + DragDegrees * pointer.CanvasDelta.X);

    /// <summary>Turns the prize to its front or back, whichever is closer, so that it never stays edge-on.</summary>
    public void OnEndDrag(PointerEvent pointer) => turning = this.Tween(degrees, MathF.Round(degrees / 180) * 180, TurnSeconds, Turn);

    private void Turn(float to)
    {
        degrees = to;
        PaperMotion.TurnAside(figure, degrees);
    }
}
