using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Shop;

/// <summary>What a popup is about, large and in its light. Who drags it turns it round, as a figure of paper turns.</summary>
internal sealed class LotPreview : UIScript, IDraggable
{
    private const float Round = 16, LightWidth = 0.32f, LightHeight = 0.306f, ThingSize = 1.06f, TurnDegrees = -0.5f, TurnSeconds = 0.2f, Thinnest = 0.06f;

    private readonly PaperWorld world;
    private Prize? prize;
    private Action<Paper, SKPoint, float>? turned;
    private string picture = "";
    private float degrees;
    private Tween? turning;

    private LotPreview(PaperWorld world) => this.world = world;

    /// <summary>The card of a popup that sells something, with a preview of it on the left and an edge as rare as it is.</summary>
    /// <param name="rank">Of what is shown now.</param>
    /// <returns>The card's frame, and the place in which the preview and all else stands.</returns>
    public static (PopupFrame Frame, RectTransform Place, LotPreview Preview) BuildCard(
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

    /// <param name="foot">Room for a name below the light.</param>
    public static LotPreview Build(PageMaker make, RectTransform parent, float foot = 0)
    {
        LotPreview? preview = null;
        var window = make.Paper.Paint(parent, "Preview", () => (foot, Rank: preview!.prize?.Rank ?? 0), static (p, s, now) =>
        {
            var (foot, rank) = now;
            Halo.Draw(p, Box(0, 0, s.X, foot == 0 ? s.Y : s.Y - foot + Round, Round), P(s.X / 2, (s.Y - foot) / 2), LightOf(s, foot), rank);
            if (foot == 0) return;
            // The light of what is rarer fills the window; a name needs the dark.
            p.Canvas.ClipPath(Box(0, 0, s.X, s.Y, Round), antialias: true);
            p.Fill(Rarity.Worlds[rank].Tone(6.2f), Box(0, s.Y - foot, s.X, foot, 0));
        }, "preview", overhang: 0);
        window.IsTarget = true;
        var thing = new SceneObject("Thing", window.Rect).Add(new Sketch { Drawer = (canvas, s) => preview!.Draw(canvas, s.X / 2, (s.Y - foot) / 2, LightOf(s, foot) * ThingSize), State = () => (preview?.picture, preview?.degrees), Overhang = 40 });
        thing.Rect.Stretch();
        return preview = window.Object.Add(new LotPreview(make.World));

        static float LightOf(Vector2 size, float foot) => MathF.Min(size.X * LightWidth, (size.Y - foot) * LightHeight);
    }

    public void Show(IRewardItem item, Prize prize)
    {
        turning?.Stop();
        (this.prize, picture, degrees) = (prize, item.RewardId, 0);
        turned = item is CustomizeRewardData thing ? ItemPictures.FindHead(thing.Data.Name, face: -1) : null;
    }

    public void OnDrag(PointerEvent pointer)
    {
        turning?.Stop();
        degrees += TurnDegrees * pointer.CanvasDelta.X;
    }

    /// <summary>It doesn't stand with its edge to the player.</summary>
    public void OnEndDrag(PointerEvent pointer) => turning = this.Tween(degrees, MathF.Round(degrees / 180) * 180, TurnSeconds, now => degrees = now);

    private void Draw(SKCanvas canvas, float x, float y, float r)
    {
        if (prize is null) return;
        using var paper = new Paper(canvas, world);
        float way = MathF.Cos(degrees * MathF.PI / 180), wide = MathF.Max(Thinnest, MathF.Abs(way));
        canvas.Translate(x, y);
        // Heads are drawn for each side, so that their light stays right; all else is paper and shows its back.
        canvas.Scale(way < 0 && turned is null ? -wide : wide, 1);
        (way < 0 && turned is not null ? turned : prize.Draw)(paper, default, r);
    }
}
