using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>
/// Draws the sticker that the player is moving in the flag editor. It tilts as it moves, and crumples beside the flag, where dropping it
/// would delete it.
/// </summary>
internal sealed class StickerHand : Component
{
    /// <summary>How much a sticker grows while the player is moving it, as a fraction of its size.</summary>
    public const float Growth = 0.08f;

    /// <summary>Maximum tilt of a moving sticker, in degrees.</summary>
    private const float MaxTilt = 14;

    /// <summary>Horizontal speed at which the sticker reaches its maximum tilt, in canvas units per second.</summary>
    private const float FullTiltSpeed = 1100;

    private const float TiltSeconds = 0.08f, CrumpleSeconds = 0.12f, FallSeconds = 1 / 6f, FallHeight = 90;

    /// <summary>How much a sticker crumples beside the flag, from 0 (flat) to 1 (a ball).</summary>
    private const float MaxCrumple = 0.7f;

    /// <summary>Width and height of <see cref="foldedPicture"/>, in pixels.</summary>
    private const int FoldedSize = 256;

    private readonly Sketch picture;
    private Item? item;

    /// <summary>Image of the sticker with creases, or null until the sticker crumples.</summary>
    private SKImage? foldedPicture;

    private float halfWidth, angle, tilt, lastX;

    /// <summary>Progress of the crumple and fall animations, from 0 to 1.</summary>
    private float crumpleProgress, fallProgress;

    private bool isBesideCloth, hasFrame;
    private Tween? fallTween;

    private StickerHand(Sketch picture)
    {
        this.picture = picture;
        picture.Drawer = Draw;
    }

    /// <summary>Creates the component and its picture, which is hidden until the player picks up a sticker.</summary>
    /// <param name="parent">An element with the same position and size as the flag's cloth.</param>
    public static StickerHand Build(RectTransform parent)
    {
        var picture = new SceneObject("Hand", parent).Add(new Sketch { Drawer = static (_, _) => { }, Overhang = 40 });
        picture.Rect.Anchor(0, 1);
        picture.Object.SetActive(false);
        return parent.Object.Add(new StickerHand(picture));
    }

    /// <summary>Shows a sticker that the player has just picked up.</summary>
    /// <param name="sticker">The sticker to show.</param>
    /// <param name="position">Centre of the sticker, in canvas units from the top left corner of the flag; y points down.</param>
    public void Take(StickerPositionData sticker, Vector2 position)
    {
        fallTween?.Stop();
        item = FlagPicture.GetDrawing(sticker.Type);
        DiscardFoldedPicture();
        tilt = 0;
        crumpleProgress = 0;
        fallProgress = 0;
        isBesideCloth = false;
        lastX = position.X;
        picture.Object.SetActive(true);
    }

    /// <summary>Updates the position and appearance of the sticker that the player is moving.</summary>
    /// <param name="sticker">The sticker with its current angle and radius.</param>
    /// <param name="position">Centre of the sticker, in canvas units from the top left corner of the flag; y points down.</param>
    /// <param name="isBesideCloth">Whether the sticker has left the flag and should crumple.</param>
    /// <param name="hasFrame">Whether to draw the selection frame.</param>
    public void Show(StickerPositionData sticker, Vector2 position, bool isBesideCloth, bool hasFrame)
    {
        halfWidth = sticker.Radius * FlagCloth.Height * (1 + Growth);
        if (sticker.Angle != angle) DiscardFoldedPicture();
        angle = sticker.Angle;
        this.isBesideCloth = isBesideCloth;
        this.hasFrame = hasFrame;
        picture.Rect.AnchoredPosition = new(position.X, -position.Y);
        picture.Rect.SizeDelta = new(2 * halfWidth * MathF.Sqrt(2) * FlagCloth.FrameScale);
    }

    public void Hide() => picture.Object.SetActive(false);

    /// <summary>Plays the animation of a deleted sticker falling and disappearing.</summary>
    public void ThrowAway()
    {
        isBesideCloth = true;
        hasFrame = false;
        var from = picture.Rect.AnchoredPosition;
        fallTween = this.Tween(0, 1, FallSeconds, progress =>
        {
            fallProgress = progress;
            picture.Rect.AnchoredPosition = from - new Vector2(0, FallHeight * progress * progress);
        }, Ease.Linear, onEnd: Hide);
    }

    protected override void OnFrame()
    {
        float time = Time.UnscaledDelta;
        if (time <= 0 || !picture.Object.ActiveSelf) return;

        float x = picture.Rect.AnchoredPosition.X;
        float targetTilt = MaxTilt * Math.Clamp((x - lastX) / time / FullTiltSpeed, -1, 1);
        lastX = x;
        tilt += (targetTilt - tilt) * Math.Min(1, time / TiltSeconds);
        crumpleProgress = Math.Clamp(crumpleProgress + (isBesideCloth ? time : -time) / CrumpleSeconds, 0, 1);
    }

    protected override void OnDestroyed() => foldedPicture?.Dispose();

    /// <summary>Discards the creased image, which is then painted again for the sticker and its current angle.</summary>
    private void DiscardFoldedPicture()
    {
        foldedPicture?.Dispose();
        foldedPicture = null;
    }

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        if (item is null) return;
        using var paper = new Paper(canvas, PaperWorld.Camp);
        canvas.Translate(size.X / 2, size.Y / 2);

        if (hasFrame)
        {
            float r = halfWidth * FlagCloth.FrameScale;
            canvas.Save();
            canvas.RotateDegrees(angle);
            FlagCloth.DrawFrame(paper, new(-r, -r, r, r));
            canvas.Restore();
        }

        if (crumpleProgress == 0)
        {
            Sticker.Draw(paper, item, default, halfWidth, angle + tilt, lift: 1);
            return;
        }

        foldedPicture ??= Sticker.PaintFolded(PaperWorld.Camp, item, angle, FoldedSize);
        canvas.RotateDegrees(tilt);
        float halfSize = halfWidth * Sticker.FoldedPictureScale * (1 - 0.3f * crumpleProgress) * (1 - fallProgress);
        Sticker.DrawCrumpled(paper, foldedPicture, default, halfSize, MaxCrumple * crumpleProgress);
    }
}
