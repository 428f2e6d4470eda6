using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Customization;

/// <summary>The sticker in the player's hand. It tilts as it moves; beside the cloth it crumples, and there it is thrown away.</summary>
internal sealed class StickerHand : Component
{
    /// <summary>By which part it is larger than on the cloth.</summary>
    public const float Growth = 0.08f;

    private const float MaxTilt = 14, TiltSpeed = 1100, TiltSeconds = 0.08f, CrumpleSeconds = 0.12f, FallSeconds = 1 / 6f, FallHeight = 90, Crumpled = 0.7f;
    private const int FoldedSize = 256;

    private readonly Sketch picture;
    private Item? item;
    private SKImage? folded;
    private float half, angle, tilt, lastPlace, crumple, fall;
    private bool isBeside, hasFrame;
    private Tween? falling;

    private StickerHand(Sketch picture)
    {
        this.picture = picture;
        picture.Drawer = Draw;
    }

    /// <param name="parent">Measures as the cloth does.</param>
    public static StickerHand Build(RectTransform parent)
    {
        var picture = new SceneObject("Hand", parent).Add(new Sketch { Drawer = static (_, _) => { }, Overhang = 40 });
        picture.Rect.Anchor(0, 1);
        picture.Object.SetActive(false);
        return parent.Object.Add(new StickerHand(picture));
    }

    /// <param name="at">Where it was, from the upper left corner of the cloth.</param>
    public void Take(StickerPositionData sticker, Vector2 at)
    {
        falling?.Stop();
        item = FlagPicture.GetDrawing(sticker.Type);
        folded?.Dispose();
        (folded, tilt, crumple, fall, isBeside, lastPlace) = (null, 0, 0, 0, false, at.X);
        picture.Object.SetActive(true);
    }

    /// <param name="at">From the upper left corner of the cloth, y down.</param>
    public void Show(StickerPositionData sticker, Vector2 at, bool isBeside, bool hasFrame)
    {
        (half, angle, this.isBeside, this.hasFrame) = (sticker.Radius * FlagCloth.Height * (1 + Growth), sticker.Angle, isBeside, hasFrame);
        picture.Rect.AnchoredPosition = new(at.X, -at.Y);
        picture.Rect.SizeDelta = new(2 * half * MathF.Sqrt(2) * FlagCloth.FrameRoom);
    }

    /// <summary>It has landed.</summary>
    public void Empty() => picture.Object.SetActive(false);

    /// <summary>It falls, and is gone.</summary>
    public void ThrowAway()
    {
        (isBeside, hasFrame) = (true, false);
        var from = picture.Rect.AnchoredPosition;
        falling = this.Tween(0, 1, FallSeconds, way =>
        {
            fall = way;
            picture.Rect.AnchoredPosition = from - new Vector2(0, FallHeight * way * way);
        }, Ease.Linear, onEnd: Empty);
    }

    protected override void OnFrame()
    {
        float time = Time.UnscaledDelta;
        if (time <= 0 || !picture.Object.ActiveSelf) return;
        float place = picture.Rect.AnchoredPosition.X, goal = MaxTilt * Math.Clamp((place - lastPlace) / time / TiltSpeed, -1, 1);
        lastPlace = place;
        tilt += (goal - tilt) * Math.Min(1, time / TiltSeconds);
        crumple = Math.Clamp(crumple + (isBeside ? time : -time) / CrumpleSeconds, 0, 1);
    }

    protected override void OnDestroyed() => folded?.Dispose();

    private void Draw(SKCanvas canvas, Vector2 size)
    {
        if (item is null) return;
        using var paper = new Paper(canvas, PaperWorld.Camp);
        canvas.Translate(size.X / 2, size.Y / 2);
        if (hasFrame)
        {
            float r = half * FlagCloth.FrameRoom;
            canvas.Save();
            canvas.RotateDegrees(angle);
            FlagCloth.DrawFrame(paper, new(-r, -r, r, r));
            canvas.Restore();
        }
        if (crumple == 0)
        {
            Sticker.Draw(paper, item, default, half, angle + tilt, lift: 1);
            return;
        }
        folded ??= Sticker.Fold(PaperWorld.Camp, item, angle, FoldedSize);
        canvas.RotateDegrees(tilt);
        Sticker.DrawCrumpled(paper, folded, default, half * Sticker.FoldRoom * (1 - 0.3f * crumple) * (1 - fall), Crumpled * crumple);
    }
}
