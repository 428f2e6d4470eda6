using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// The card of a reward, which can be turned over. Fills its rectangle, whose default size is <see cref="PrizeCard.Wide"/> by
/// <see cref="PrizeCard.High"/>. Each side is painted once and then cached.
/// </summary>
public sealed class RewardCard : Graphic
{
    /// <summary>How far the drawing may extend beyond the card on each side, in canvas units.</summary>
    private const float Room = 30;

    private const float TurnSeconds = 0.4f;

    /// <summary>Duration of the animation when the card is pressed or released, in seconds.</summary>
    private const float PressSeconds = 0.08f;

    /// <summary>How much a pressed card shrinks, as a fraction of its size.</summary>
    private const float PressDepth = 0.05f;

    /// <summary>
    /// Slant of the edge that moves across the card while an item turns into dust. This is the horizontal distance between the top and the
    /// bottom of the edge, in canvas units.
    /// </summary>
    private const float Slant = 60;

    private static readonly SKRect bounds = new(-Room, -Room, PrizeCard.Wide + Room, PrizeCard.High + Room);

    private readonly PaperWorld world;
    private PrizeCard.Face face;
    private Tween? turning, counting;

    /// <summary>
    /// Progress of the animation in <see cref="Count"/>, from 0 to 1. At 0, the card looks as it did before the player received the reward.
    /// </summary>
    private float part = 1;

    /// <summary>How far the card is pressed, from 0 (not at all) to 1 (fully).</summary>
    private float press;

    private RewardCard(PaperWorld world, PrizeCard.Face face) => (this.world, this.face, Overhang) = (world, face, Room);

    /// <summary>Contents of the card's front. Setting this repaints the card.</summary>
    public PrizeCard.Face Face
    {
        get => face;
        set
        {
            face = value;
            PictureCache.Forget(this);
        }
    }

    /// <summary>Rotation of the card, in degrees. At 0 it shows its back, and at 180 its front.</summary>
    public float Degrees { get; set; } = 180;

    /// <summary>
    /// Final scale of the card, including the scales of its parents. The card is painted at this scale, so that it looks sharp.
    /// </summary>
    public float RestScale { get; set; } = 1;

    /// <summary>Whether the card appears pressed, which makes it slightly smaller.</summary>
    public bool IsPressed { get; set; }

    public static RewardCard Build(PaperWorld world, RectTransform parent, PrizeCard.Face face)
    {
        var card = new SceneObject(nameof(RewardCard), parent).Add(new RewardCard(world, face));
        card.Rect.SizeDelta = new(PrizeCard.Wide, PrizeCard.High);
        return card;
    }

    /// <summary>Turns the card over to show its front. If the front is already visible, the card stays as it is.</summary>
    public void Turn(Action? onEnd = null)
    {
        turning?.Stop();
        turning = this.Tween(Degrees, 180, TurnSeconds * (180 - Degrees) / 180, degrees => Degrees = degrees, onEnd: onEnd);
    }

    /// <summary>
    /// Shows the card as it was before the player received the reward: with the old progress, or with an item that hasn't turned into dust
    /// yet.
    /// </summary>
    public void HoldBack() => part = 0;

    /// <summary>Animates the change that <see cref="HoldBack"/> has hidden: the progress increases, or the item turns into dust.</summary>
    public void Count(float seconds)
    {
        counting?.Stop();
        counting = this.Tween(part, 1, seconds, way => part = way, Ease.Smooth);
    }

    /// <summary>Starts painting one side of the card on another thread, so that it can later be shown without delay.</summary>
    /// <param name="isBack">Whether to paint the back rather than the front.</param>
    /// <param name="restScale">The <see cref="RestScale"/> at which this side will be shown.</param>
    public void Prepare(bool isBack, float restScale = 1)
    {
        Prepare(new Side(isBack, false, restScale));
        if (part < 1 && !isBack) Prepare(new Side(false, true, restScale));
    }

    protected override void OnFrame() => press = Math.Clamp(press + (IsPressed ? 1 : -1) * Time.UnscaledDelta / PressSeconds, 0, 1);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        if (press > 0)
        {
            float scale = 1 - press * PressDepth;
            canvas.Scale(scale, scale, size.X / 2, size.Y / 2);
        }
        canvas.Scale(size.X / PrizeCard.Wide, size.Y / PrizeCard.High);
        var lean = PrizeCard.Lean(Degrees);
        canvas.Concat(in lean);

        var side = new Side(PrizeCard.IsBack(Degrees), false, RestScale);
        using var through = Alpha < 1 ? new SKPaint { ColorF = SKColorF.Empty.WithAlpha(Alpha) } : null;
        if (side.IsBack || part >= 1)
        {
            Show(canvas, side, through);
            return;
        }

        Show(canvas, side with { IsBare = true }, through);
        using var paper = new Paper(canvas, world);
        if (face.Need > 0)
        {
            PrizeCard.Count(paper, face, part);
        }
        else if (part > 0)
        {
            // Reveal the finished picture from right to left.
            const float bottom = PrizeCard.High + Style.Strip;
            float edge = float.Lerp(PrizeCard.Wide + Slant, 0, part);
            var changed = Shape.Poly(0, new(edge, 0), new(PrizeCard.Wide + Slant, 0), new(PrizeCard.Wide + Slant, bottom), new(edge - Slant, bottom));
            canvas.ClipPath(changed, antialias: true);
            Show(canvas, side, through);
        }
    }

    protected override void OnDestroyed() => PictureCache.Forget(this);

    private float FullScaleOf(Side side) => Canvas.PixelsPerUnit * Rect.Width / PrizeCard.Wide * side.RestScale;

    private void Show(SKCanvas canvas, Side side, SKPaint? through) =>
        PictureCache.Draw(canvas, this, side, bounds, FullScaleOf(side), surface => Paint(surface, side), through);

    private void Prepare(Side side) => PictureCache.Prepare(this, side, bounds, FullScaleOf(side), surface => Paint(surface, side));

    private void Paint(SKCanvas canvas, Side side)
    {
        using var paper = new Paper(canvas, world);
        PrizeCard.Draw(paper, face, side.IsBack, side.IsBare);
    }

    /// <summary>Identifies a cached picture of the card.</summary>
    /// <param name="IsBack">Whether the picture shows the back.</param>
    /// <param name="IsBare">Whether the picture shows the front as it was before the player received the reward.</param>
    /// <param name="RestScale">Scale for which the picture is painted.</param>
    private readonly record struct Side(bool IsBack, bool IsBare, float RestScale);
}
