using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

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

    private Sketch figure = null!;
    private ShownPrize shownPrize = new("", Prize.Coins(1));

    /// <summary>When the prize was shown, as a value of <see cref="Time.Now"/>. An emoji begins to move at this time.</summary>
    private float startTime;

    private float degrees;
    private Tween? turnTween;

    public static TurnablePrize Build(PageMaker make, RectTransform parent)
    {
        var place = new SceneObject("Figure", parent);
        var turned = new TurnablePrize();
        make.Paper.Paint(
            place.Rect, "Light", () => turned.shownPrize.Prize.Rank,
            static (p, s, rank) => Halo.Draw(p, GetWindow(s), Shape.P(s.X / 2, s.Y / 2), s.Y * LightRadius, rank),
            "turned light").Rect.Stretch();
        turned.figure = new SceneObject("Thing", place.Rect).Add(new Sketch
        {
            Drawer = (canvas, s) =>
            {
                using var paper = new Paper(canvas, make.World);
                float time = Time.Now - turned.startTime;
                turned.shownPrize.Prize.DrawMoving(paper, GetWindow(s), Shape.P(s.X / 2, s.Y / 2), s.Y * PrizeRadius, time);
            },
        });
        turned.figure.Rect.Stretch();
        place.Add<HitArea>();
        return place.Add(turned);

        static SKPath GetWindow(Vector2 size) => Shape.Box(0, 0, size.X, size.Y, 16);
    }

    /// <summary>Shows the given prize with its front facing the player.</summary>
    /// <param name="prize">The prize to show.</param>
    /// <param name="id">Cache key for the image. Prizes that look different need different keys.</param>
    public void Show(Prize prize, string id)
    {
        shownPrize = new(id, prize);
        startTime = Time.Now;
        figure.State = prize.Emoji is null ? () => id : null; // an emoji moves, so it is drawn every frame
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
        PaperMotion.RotateY(figure.Rect, degrees);
    }
}
