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
    private const float Room = 30, TurnSeconds = 0.4f;

    private readonly PaperWorld world;
    private PrizeCard.Face face;
    private Tween? turning;

    private RewardCard(PaperWorld world, PrizeCard.Face face) => (this.world, this.face, Overhang) = (world, face, Room);

    /// <summary>What it shows once it has been turned.</summary>
    public PrizeCard.Face Face
    {
        get => face;
        set
        {
            face = value;
            KeptPictures.Forget(this);
        }
    }

    /// <summary>0 shows its back, 180 its face.</summary>
    public float Degrees { get; set; } = 180;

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

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (Alpha <= 0) return;
        canvas.Scale(size.X / PrizeCard.Wide, size.Y / PrizeCard.High);
        var lean = PrizeCard.Lean(Degrees);
        canvas.Concat(in lean);
        bool isBack = PrizeCard.IsBack(Degrees);
        using var through = Alpha < 1 ? new SKPaint { ColorF = SKColorF.Empty.WithAlpha(Alpha) } : null;
        KeptPictures.Draw(
            canvas, this, isBack, new(-Room, -Room, PrizeCard.Wide + Room, PrizeCard.High + Room), Canvas.PixelsPerUnit * size.X / PrizeCard.Wide, surface => Paint(surface, isBack), through);
    }

    protected override void OnDestroyed() => KeptPictures.Forget(this);

    private void Paint(SKCanvas canvas, bool isBack)
    {
        using var paper = new Paper(canvas, world);
        PrizeCard.Draw(paper, face, isBack);
    }
}
