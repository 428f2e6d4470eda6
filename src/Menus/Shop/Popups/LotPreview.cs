using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>
/// Large picture of an item for sale, in front of a halo. Players can drag the item to turn it around, like a flat paper figure.
/// </summary>
internal sealed class LotPreview : UIScript, IDraggable
{
    /// <summary>Corner radius of the window, in canvas units.</summary>
    private const float Round = 16;

    /// <summary>Maximum radius of the halo, as a fraction of the window's width and height.</summary>
    private const float LightWidth = 0.32f, LightHeight = 0.306f;

    /// <summary>Size of the item, relative to the halo.</summary>
    private const float ThingSize = 1.06f;

    /// <summary>How far a drag turns the item, in degrees per canvas unit.</summary>
    private const float TurnDegrees = -0.5f;

    /// <summary>Time that the item takes to turn flat again after a drag, in seconds.</summary>
    private const float TurnSeconds = 0.2f;

    /// <summary>Minimum width of the item while it turns, relative to its full width.</summary>
    private const float Thinnest = 0.06f;

    private readonly PaperWorld world;
    private Prize? prize;
    /// <summary>Draws the item facing the other way. Null if its mirrored picture is used instead.</summary>
    private Action<Paper, SKPoint, float>? turned;

    /// <summary>Reward ID of the item. The picture is drawn again when this changes.</summary>
    private string picture = "";

    /// <summary>Rotation around the vertical axis. 0 shows the front and 180 the back.</summary>
    private float degrees;
    private Tween? turning;

    private LotPreview(PaperWorld world) => this.world = world;

    /// <summary>
    /// Creates the card of a popup that sells something, with a preview on the left. The strip below the card has the colour of the item's
    /// rarity.
    /// </summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the popup.</param>
    /// <param name="name">Object name of the popup.</param>
    /// <param name="titleKey">Text key of the title.</param>
    /// <param name="size">Width of the card and height of its contents, in canvas units.</param>
    /// <param name="previewWidth">Width of the preview, in canvas units.</param>
    /// <param name="rank">Returns the rarity of the item that is shown, from 0 to 3.</param>
    /// <param name="foot">Height reserved for a name below the item, in canvas units.</param>
    /// <returns>The frame, the parent for all further contents of the card, and the preview.</returns>
    public static (PopupFrame Frame, RectTransform Contents, LotPreview Preview) BuildCard(
        PageMaker make, Transform? parent, string name, string titleKey, Vector2 size, float previewWidth, Func<int> rank, float foot = 0)
    {
        var frame = PopupFrame.Build(make, (RectTransform)parent!, name, titleKey, size.X);
        frame.FollowStrip(make, () => Rarity.Colors[rank()]);
        var place = new SceneObject("Contents", frame.Card).Rect;
        place.Object.Add(new LayoutElement { PreferredHeight = size.Y });
        var preview = Build(make, place, foot);
        preview.Object.Rect.Place(0, 0, previewWidth, size.Y);
        return (frame, place, preview);
    }

    /// <summary>Creates an empty preview. Call <see cref="Show"/> to fill it.</summary>
    /// <param name="make">Factory for the page elements.</param>
    /// <param name="parent">Parent of the preview.</param>
    /// <param name="foot">Height reserved for a name below the item, in canvas units.</param>
    public static LotPreview Build(PageMaker make, RectTransform parent, float foot = 0)
    {
        LotPreview? preview = null;
        var window = make.Paper.Paint(parent, "Preview", () => (foot, Rank: preview!.prize?.Rank ?? 0), static (p, s, now) =>
        {
            var (foot, rank) = now;
            float windowHeight = foot == 0 ? s.Y : s.Y - foot + Round;
            Halo.Draw(p, Box(0, 0, s.X, windowHeight, Round), P(s.X / 2, (s.Y - foot) / 2), LightOf(s, foot), rank);
            if (foot == 0) return;

            // The halo of a rare item fills the window, but a name needs a dark background.
            p.Canvas.ClipPath(Box(0, 0, s.X, s.Y, Round), antialias: true);
            p.Fill(Rarity.Worlds[rank].Tone(6.2f), Box(0, s.Y - foot, s.X, foot, 0));
        }, "preview", overhang: 0);
        window.IsTarget = true;

        var thing = new SceneObject("Thing", window.Rect).Add(new Sketch
        {
            Drawer = (canvas, s) => preview!.Draw(canvas, s.X / 2, (s.Y - foot) / 2, LightOf(s, foot) * ThingSize),
            State = () => (preview?.picture, preview?.degrees),
            Overhang = 40,
        });
        thing.Rect.Stretch();
        return preview = window.Object.Add(new LotPreview(make.World));

        static float LightOf(Vector2 size, float foot) => MathF.Min(size.X * LightWidth, (size.Y - foot) * LightHeight);
    }

    /// <summary>Shows an item from the front.</summary>
    /// <param name="item">The item for sale.</param>
    /// <param name="prize">Picture and rarity of the item.</param>
    public void Show(IRewardItem item, Prize prize)
    {
        turning?.Stop();
        this.prize = prize;
        picture = item.RewardId;
        degrees = 0;
        turned = item is CustomizeRewardData thing ? ItemPictures.FindHead(thing.Data.Name, face: -1) : null;
    }

    public void OnDrag(PointerEvent pointer)
    {
        turning?.Stop();
        degrees += TurnDegrees * pointer.CanvasDelta.X;
    }

    /// <summary>Turns the item's nearer side to the player, so that it doesn't stay edge-on.</summary>
    public void OnEndDrag(PointerEvent pointer) =>
        turning = this.Tween(degrees, MathF.Round(degrees / 180) * 180, TurnSeconds, now => degrees = now);

    private void Draw(SKCanvas canvas, float x, float y, float r)
    {
        if (prize is null) return;
        using var paper = new Paper(canvas, world);
        float facing = MathF.Cos(degrees * MathF.PI / 180);     // 1 is the front, -1 the back
        float width = MathF.Max(Thinnest, MathF.Abs(facing));
        bool showsBack = facing < 0;

        // Items worn on the head have a separate drawing for each direction, so that their lighting stays correct. All others are mirrored.
        bool isMirrored = showsBack && turned is null;
        var draw = showsBack && turned is not null ? turned : prize.Draw;
        canvas.Translate(x, y);
        canvas.Scale(isMirrored ? -width : width, 1);
        draw(paper, default, r);
    }
}
