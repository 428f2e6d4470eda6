using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>
/// A reward card that can be turned over. Fills its rectangle, whose default size is <see cref="PrizeCard.Width"/> by
/// <see cref="PrizeCard.Height"/>. Each side is rendered once and then cached, except for emoji, which are animated.
/// </summary>
public sealed class RewardCard : Graphic
{
    /// <summary>How far the drawing may extend beyond the card on each side, in canvas units.</summary>
    private const float Margin = 30;

    private const float TurnSeconds = 0.4f;

    /// <summary>Duration of the animation when the card is pressed or released, in seconds.</summary>
    private const float PressSeconds = 0.08f;

    /// <summary>How much a pressed card shrinks, as a fraction of its size.</summary>
    private const float PressDepth = 0.05f;

    /// <summary>
    /// When an item turns into dust, a slanted edge wipes across the card. This is the horizontal distance between the edge's top and
    /// bottom ends, in canvas units.
    /// </summary>
    private const float EdgeSlant = 60;

    private static readonly SKRect bounds = new(-Margin, -Margin, PrizeCard.Width + Margin, PrizeCard.Height + Margin);

    private readonly PaperWorld world;
    private PrizeCard.Face face;
    private Tween? turnTween, gainTween;

    /// <summary>When the card finishes turning over, as a value of <see cref="Time.Now"/>. An emoji begins to move at this time.</summary>
    private float frontTime = float.NegativeInfinity;

    /// <summary>
    /// Progress of the <see cref="ShowGain"/> animation, from 0 (card as it was before the player received the reward) to 1 (final card).
    /// </summary>
    private float gainProgress = 1;

    /// <summary>Progress of the press animation, from 0 (not pressed) to 1 (fully pressed).</summary>
    private float pressProgress;

    private RewardCard(PaperWorld world, PrizeCard.Face face) => (this.world, this.face, Overhang) = (world, face, Margin);

    /// <summary>Contents of the card's front. Setting this redraws the card.</summary>
    public PrizeCard.Face Face
    {
        get => face;
        set
        {
            face = value;
            PictureCache.Forget(this);
        }
    }

    /// <summary>Flip angle of the card in degrees, from 0 (back) to 180 (front).</summary>
    public float Degrees { get; set; } = 180;

    /// <summary>
    /// Final scale of the card after all animations, including the scales of its parents. The card is rendered at this scale to stay sharp.
    /// </summary>
    public float RestScale { get; set; } = 1;

    /// <summary>Whether the card is shown as pressed, which makes it slightly smaller.</summary>
    public bool IsPressed { get; set; }

    public static RewardCard Build(PaperWorld world, RectTransform parent, PrizeCard.Face face)
    {
        var card = new SceneObject(nameof(RewardCard), parent).Add(new RewardCard(world, face));
        card.Rect.SizeDelta = new(PrizeCard.Width, PrizeCard.Height);
        return card;
    }

    /// <summary>Turns the card over to show its front. If the front is already visible, the card doesn't move.</summary>
    public void Turn(Action? onEnd = null)
    {
        float seconds = TurnSeconds * (180 - Degrees) / 180;
        if (seconds > 0) frontTime = Time.Now + seconds;
        turnTween?.Stop();
        turnTween = this.Tween(Degrees, 180, seconds, degrees => Degrees = degrees, onEnd: onEnd);
    }

    /// <summary>
    /// Shows the card as it was before the player received the reward: with the old progress, or with an item that hasn't turned into dust
    /// yet.
    /// </summary>
    public void HideGain() => gainProgress = 0;

    /// <summary>Animates the change that <see cref="HideGain"/> hid: the progress increases, or the item turns into dust.</summary>
    public void ShowGain(float seconds)
    {
        gainTween?.Stop();
        gainTween = this.Tween(gainProgress, 1, seconds, progress => gainProgress = progress, Ease.Smooth);
    }

    /// <summary>Starts rendering one side of the card on another thread, so that it can later be shown without delay.</summary>
    /// <param name="isBack">Whether to render the back rather than the front.</param>
    /// <param name="restScale">The <see cref="RestScale"/> at which this side will be shown.</param>
    public void Prepare(bool isBack, float restScale = 1)
    {
        Prepare(new Side(isBack, false, restScale));
        if (gainProgress < 1 && !isBack) Prepare(new Side(false, true, restScale));
    }

    protected override void OnFrame() => pressProgress = Math.Clamp(pressProgress + (IsPressed ? 1 : -1) * Time.UnscaledDelta / PressSeconds, 0, 1);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        if (pressProgress > 0)
        {
            float scale = 1 - pressProgress * PressDepth;
            canvas.Scale(scale, scale, size.X / 2, size.Y / 2);
        }
        canvas.Scale(size.X / PrizeCard.Width, size.Y / PrizeCard.Height);
        var turnMatrix = PrizeCard.GetTurnMatrix(Degrees);
        canvas.Concat(in turnMatrix);

        var side = new Side(PrizeCard.IsBack(Degrees), false, RestScale);
        using var imagePaint = Alpha < 1 ? new SKPaint { ColorF = SKColorF.Empty.WithAlpha(Alpha) } : null;
        if (!side.IsBack && face.MovingEmoji is { } emoji)
        {
            ShowWithEmoji(canvas, side, emoji, imagePaint);
            return;
        }
        if (side.IsBack || gainProgress >= 1)
        {
            Show(canvas, side, imagePaint);
            return;
        }

        Show(canvas, side with { IsBare = true }, imagePaint);
        using var paper = new Paper(canvas, world);
        if (face.AmountForUpgrade > 0)
        {
            PrizeCard.DrawProgress(paper, face, gainProgress);
        }
        else if (gainProgress > 0)
        {
            // Reveal the final image from right to left.
            const float bottom = PrizeCard.Height + Style.StripHeight;
            float edge = float.Lerp(PrizeCard.Width + EdgeSlant, 0, gainProgress);
            var changed = Shape.Poly(
                0, new(edge, 0), new(PrizeCard.Width + EdgeSlant, 0),
                new(PrizeCard.Width + EdgeSlant, bottom), new(edge - EdgeSlant, bottom));
            canvas.ClipPath(changed, antialias: true);
            Show(canvas, side, imagePaint);
        }
    }

    protected override void OnDestroyed() => PictureCache.Forget(this);

    private float FullScaleOf(Side side) => Canvas.PixelsPerUnit * Rect.Width / PrizeCard.Width * side.RestScale;

    private void Show(SKCanvas canvas, Side side, SKPaint? imagePaint) =>
        PictureCache.Draw(canvas, this, side, bounds, FullScaleOf(side), surface => Paint(surface, side), imagePaint);

    /// <summary>Draws the card's front and the emoji on it, which moves once after the card has been turned over.</summary>
    private void ShowWithEmoji(SKCanvas canvas, Side side, Emoji emoji, SKPaint? imagePaint)
    {
        if (imagePaint is not null) canvas.SaveLayer(bounds, imagePaint);
        Show(canvas, side, imagePaint: null);
        using var paper = new Paper(canvas, world);
        PrizeCard.DrawEmoji(paper, face, emoji.GetTimeOfSingleLoop(Time.Now - frontTime));
        if (imagePaint is not null) canvas.Restore();
    }

    private void Prepare(Side side) => PictureCache.Prepare(this, side, bounds, FullScaleOf(side), surface => Paint(surface, side));

    private void Paint(SKCanvas canvas, Side side)
    {
        using var paper = new Paper(canvas, world);
        PrizeCard.Draw(paper, face, side.IsBack, side.IsBare);
    }

    /// <summary>Cache key for an image of the card.</summary>
    /// <param name="IsBack">Whether the image shows the back.</param>
    /// <param name="IsBare">Whether the image shows the front as it was before the player received the reward.</param>
    /// <param name="RestScale">The <see cref="RewardCard.RestScale"/> for which the image is rendered.</param>
    private readonly record struct Side(bool IsBack, bool IsBare, float RestScale);
}
