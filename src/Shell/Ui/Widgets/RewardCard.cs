using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// The card of something that is given. It can be turned: both of its sides are painted once and then only shown. Its usual size is
/// <see cref="PrizeCard.Wide"/> by <see cref="PrizeCard.High"/>; it fills its rectangle.
/// </summary>
public sealed class RewardCard : Graphic
{
    private const float Room = 30, TurnSeconds = 0.4f, Slant = 60, PressSeconds = 0.08f, PressDepth = 0.05f;

    private static readonly SKRect bounds = new(-Room, -Room, PrizeCard.Wide + Room, PrizeCard.High + Room);

    private readonly PaperWorld world;
    private PrizeCard.Face face;
    private Tween? turning, counting;

    /// <summary>Of what it brings, so much has come; and how far it is pressed.</summary>
    private float part = 1, press;

    private RewardCard(PaperWorld world, PrizeCard.Face face) => (this.world, this.face, Overhang) = (world, face, Room);

    /// <summary>What it shows once it has been turned.</summary>
    public PrizeCard.Face Face
    {
        get => face;
        set
        {
            face = value;
            PictureCache.Forget(this);
        }
    }

    /// <summary>0 shows its back, 180 its face.</summary>
    public float Degrees { get; set; } = 180;

    /// <summary>How much larger than its rectangle it is seen where it comes to rest: it is painted for that.</summary>
    public float RestScale { get; set; } = 1;

    /// <summary>It gives way below the pointer.</summary>
    public bool IsPressed { get; set; }

    public static RewardCard Build(PaperWorld world, RectTransform parent, PrizeCard.Face face)
    {
        var card = new SceneObject(nameof(RewardCard), parent).Add(new RewardCard(world, face));
        card.Rect.SizeDelta = new(PrizeCard.Wide, PrizeCard.High);
        return card;
    }

    /// <summary>From its back to its face. A card that is turned already stays as it is.</summary>
    public void Turn(Action? onEnd = null)
    {
        turning?.Stop();
        turning = this.Tween(Degrees, 180, TurnSeconds * (180 - Degrees) / 180, degrees => Degrees = degrees, onEnd: onEnd);
    }

    /// <summary>From now on it shows what the player had before it, or his thing as it was.</summary>
    public void HoldBack() => part = 0;

    /// <summary>What was held back comes: the bar counts up, or the thing turns into dust.</summary>
    public void Count(float seconds)
    {
        counting?.Stop();
        counting = this.Tween(part, 1, seconds, way => part = way, Ease.Smooth);
    }

    /// <summary>Other threads begin to paint its back, or all that its face will show.</summary>
    public void Prepare(bool isBack, float restScale = 1)
    {
        Prepare(new Side(isBack, false, restScale));
        if (part < 1 && !isBack) Prepare(new Side(false, true, restScale));
    }

    protected override void OnFrame() => press = Math.Clamp(press + (IsPressed ? 1 : -1) * Time.UnscaledDelta / PressSeconds, 0, 1);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        if (press > 0) canvas.Scale(1 - press * PressDepth, 1 - press * PressDepth, size.X / 2, size.Y / 2);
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
        if (face.Need > 0) PrizeCard.Count(paper, face, part);
        else if (part > 0)
        {
            // From the right to the left, as if it was blown away.
            const float bottom = PrizeCard.High + Style.Strip;
            float edge = float.Lerp(PrizeCard.Wide + Slant, 0, part);
            canvas.ClipPath(Shape.Poly(0, new(edge, 0), new(PrizeCard.Wide + Slant, 0), new(PrizeCard.Wide + Slant, bottom), new(edge - Slant, bottom)), antialias: true);
            Show(canvas, side, through);
        }
    }

    protected override void OnDestroyed() => PictureCache.Forget(this);

    private float FullScaleOf(Side side) => Canvas.PixelsPerUnit * Rect.Width / PrizeCard.Wide * side.RestScale;

    private void Show(SKCanvas canvas, Side side, SKPaint? through) => PictureCache.Draw(canvas, this, side, bounds, FullScaleOf(side), surface => Paint(surface, side), through);

    private void Prepare(Side side) => PictureCache.Prepare(this, side, bounds, FullScaleOf(side), surface => Paint(surface, side));

    private void Paint(SKCanvas canvas, Side side)
    {
        using var paper = new Paper(canvas, world);
        PrizeCard.Draw(paper, face, side.IsBack, side.IsBare);
    }

    /// <summary>One of its pictures.</summary>
    private readonly record struct Side(bool IsBack, bool IsBare, float RestScale);
}
