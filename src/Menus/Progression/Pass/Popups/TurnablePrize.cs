using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Image of a prize in front of a glow in its rarity colour. The player can drag the prize to rotate it about its vertical axis.
/// </summary>
internal sealed class TurnablePrize : UIScript, IDraggable
{
    /// <summary>Rotation per canvas unit dragged, in degrees.</summary>
    private const float DragDegrees = -0.5f;

    private const float TurnSeconds = 0.2f;

    /// <summary>Radius of the innermost ring of the glow, as a fraction of the image height.</summary>
    private const float LightRadius = 0.28f;

    /// <summary>Radius of the prize, as a fraction of the image height.</summary>
    private const float PrizeRadius = 0.36f;

    private RectTransform figure = null!;
    private ShownPrize shownPrize = new("", Prize.Coins(1));
    private float degrees;
    private Tween? turnTween;

    public static TurnablePrize Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject("Figure", parent);
        var turned = new TurnablePrize();
        make.Paper.Paint(
            place.Rect, "Light", () => turned.shownPrize.Prize.Rank,
            static (p, s, rank) => Halo.Draw(p, Shape.Box(0, 0, s.X, s.Y, 16), Shape.P(s.X / 2, s.Y / 2), s.Y * LightRadius, rank),
            "turned light").Rect.Stretch();
        turned.figure = make.Paper.Paint(
            place.Rect, "Thing", () => turned.shownPrize,
            static (p, s, shownPrize) => shownPrize.Prize.Draw(p, Shape.P(s.X / 2, s.Y / 2), s.Y * PrizeRadius), "turned thing").Rect.Stretch();
        place.Add<HitArea>();
        return place.Add(turned);
    }

    /// <summary>Shows the given prize with its front facing the player.</summary>
    /// <param name="prize">The prize to show.</param>
    /// <param name="id">Cache key for the image. Prizes that look different need different keys.</param>
    public void Show(Prize prize, string id)
    {
        shownPrize = new(id, prize);
        turnTween?.Stop();
        Turn(0);
    }

    public void OnBeginDrag(PointerEvent pointer) => turnTween?.Stop();

    public void OnDrag(PointerEvent pointer) => Turn(degrees + DragDegrees * pointer.CanvasDelta.X);

    /// <summary>Turns the prize to its front or back, whichever is closer, so it never stays edge-on.</summary>
    public void OnEndDrag(PointerEvent pointer) => turnTween = this.Tween(degrees, MathF.Round(degrees / 180) * 180, TurnSeconds, Turn);

    private void Turn(float to)
    {
        degrees = to;
        PaperMotion.RotateY(figure, degrees);
    }
}
