using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>Large image of an item for sale, in front of a halo. Dragging the item turns it around like a flat paper figure.</summary>
internal sealed class LotPreview : UIScript, IDraggable
{
    /// <summary>Corner radius of the preview, in canvas units.</summary>
    private const float CornerRadius = 16;

    /// <summary>
    /// Maximum radius of the halo, as a fraction of the preview's width and of its height without the name. The smaller limit applies.
    /// </summary>
    private const float MaxHaloWidth = 0.32f, MaxHaloHeight = 0.306f;

    /// <summary>Radius of the item, as a multiple of the halo's radius.</summary>
    private const float ItemScale = 1.06f;

    /// <summary>How far a drag turns the item, in degrees per canvas unit.</summary>
    private const float DegreesPerUnit = -0.5f;

    /// <summary>How long the item takes to face the player again after a drag, in seconds.</summary>
    private const float SettleSeconds = 0.2f;

    /// <summary>Minimum width of the item while it turns, as a fraction of its full width.</summary>
    private const float MinWidth = 0.06f;

    private readonly PaperWorld world;
    private readonly Sketch sketch;
    private Prize? prize;

    /// <summary>Draws the item facing the other way. Null if the normal image is mirrored instead.</summary>
    private Action<Paper, SKPoint, float>? drawReversed;

    /// <summary>When the item was shown, as a value of <see cref="Time.Now"/>. An emoji begins to move at this time.</summary>
    private float startTime;

    /// <summary>Rotation of the item around its vertical axis, in degrees. 0 shows the front and 180 the back.</summary>
    private float degrees;
    private Tween? settleTween;

    private LotPreview(PaperWorld world, Sketch sketch) => (this.world, this.sketch) = (world, sketch);

    /// <summary>
    /// Creates the card of a purchase popup, with a preview on the left. The strip below the card has the colour of the item's rarity.
    /// </summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the popup.</param>
    /// <param name="name">Name of the popup's scene object.</param>
    /// <param name="titleKey">Text key of the title.</param>
    /// <param name="size">Width of the card and height of its contents, in canvas units.</param>
    /// <param name="previewWidth">Width of the preview, in canvas units.</param>
    /// <param name="rank">Returns the rarity of the current item, from 0 to 3.</param>
    /// <param name="nameHeight">Height reserved for a name below the item, in canvas units.</param>
    /// <returns>The frame, the parent for all further contents of the card, and the preview.</returns>
    public static (PopupFrame Frame, RectTransform Contents, LotPreview Preview) BuildCard(
        PageMaker make, Transform? parent, string name, string titleKey, Vector2 size, float previewWidth, Func<int> rank, float nameHeight = 0)
    {
        var frame = PopupFrame.Build(make, (RectTransform)parent!, name, titleKey, size.X);
        frame.AddChangingStrip(make, () => Rarity.Colors[rank()]);
        var contents = new SceneObject("Contents", frame.Card).Rect;
        contents.Object.Add(new LayoutElement { PreferredHeight = size.Y });
        var preview = Build(make, contents, nameHeight);
        preview.Object.Rect.Place(0, 0, previewWidth, size.Y);
        return (frame, contents, preview);
    }

    /// <summary>Creates an empty preview. Call <see cref="Show"/> to fill it.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the preview.</param>
    /// <param name="nameHeight">Height reserved for a name below the item, in canvas units.</param>
    public static LotPreview Build(PageMaker make, RectTransform parent, float nameHeight = 0)
    {
        LotPreview? preview = null;
        var window = make.Paper.Paint(parent, "Preview", () => (nameHeight, Rank: preview!.prize?.Rank ?? 0), static (p, s, now) =>
        {
            var (nameHeight, rank) = now;
            float windowHeight = nameHeight == 0 ? s.Y : s.Y - nameHeight + CornerRadius;
            Halo.Draw(p, Box(0, 0, s.X, windowHeight, CornerRadius), P(s.X / 2, (s.Y - nameHeight) / 2), GetHaloRadius(s, nameHeight), rank);
            if (nameHeight == 0) return;

            // A name needs a dark background, but the halo of a rare item fills the whole preview.
            p.Canvas.ClipPath(Box(0, 0, s.X, s.Y, CornerRadius), antialias: true);
            p.Fill(Rarity.Worlds[rank].Tone(6.2f), Box(0, s.Y - nameHeight, s.X, nameHeight, 0));
        }, "preview", overhang: 0);
        window.IsPointerTarget = true;

        var sketch = new SceneObject("Thing", window.Rect).Add(new Sketch
        {
            Drawer = (canvas, s) => preview!.Draw(canvas, s.X / 2, (s.Y - nameHeight) / 2, GetHaloRadius(s, nameHeight) * ItemScale),
            Overhang = 40,
        });
        sketch.Rect.Stretch();
        return preview = window.Object.Add(new LotPreview(make.World, sketch));

        static float GetHaloRadius(Vector2 size, float nameHeight) => MathF.Min(size.X * MaxHaloWidth, (size.Y - nameHeight) * MaxHaloHeight);
    }

    /// <summary>Shows an item from the front.</summary>
    /// <param name="item">The item for sale.</param>
    /// <param name="prize">Image and rarity of the item.</param>
    public void Show(IRewardItem item, Prize prize)
    {
        settleTween?.Stop();
        this.prize = prize;
        startTime = Time.Now;
        degrees = 0;
        sketch.State = prize.Emoji is null ? () => (item.RewardId, degrees) : null; // an emoji moves, so it is drawn every frame
        drawReversed = item is CustomizeRewardData skin ? ItemPictures.FindHead(skin.Data.Name, face: -1) : null;
    }

    public void OnDrag(PointerEvent pointer)
    {
        settleTween?.Stop();
        degrees += DegreesPerUnit * pointer.CanvasDelta.X;
    }

    /// <summary>Turns the item's nearer side to the player, so that it doesn't stay edge-on.</summary>
    public void OnEndDrag(PointerEvent pointer) =>
        settleTween = this.Tween(degrees, MathF.Round(degrees / 180) * 180, SettleSeconds, now => degrees = now);

    private void Draw(SKCanvas canvas, float x, float y, float r)
    {
        if (prize is null) return;
        using var paper = new Paper(canvas, world);
        float facing = MathF.Cos(degrees * MathF.PI / 180);  // 1 is the front, -1 the back
        float width = MathF.Max(MinWidth, MathF.Abs(facing));
        bool showsBack = facing < 0;

        // Items worn on the head have a separate drawing for each direction, so that their lighting stays correct. All others are mirrored.
        bool isMirrored = showsBack && drawReversed is null;
        canvas.Translate(x, y);
        canvas.Scale(isMirrored ? -width : width, 1);
        if (showsBack && drawReversed is not null) drawReversed(paper, default, r);
        else prize.DrawMoving(paper, Box(-x, -y, 2 * x, 2 * y, CornerRadius), default, r, Time.Now - startTime);
    }
}
