using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Progression;

/// <summary>Day card in the daily rewards calendar. Highlighted days have a tall card with a halo in the reward's rarity colour.</summary>
internal sealed class ScheduleEventItem : UIScript
{
    private const float TitleTop = 14, TitleHeight = 44, AmountHeight = 52, WindowEdge = 16;
    private const float PictureSize = 104, BackgroundSize = 112, TickSize = 64;

    /// <summary>Width of the reward image on a highlighted day, as a fraction of the card's width.</summary>
    private const float HighlightPictureWidth = 0.7f;

    /// <summary>Scale of the reward image if there is no amount below it.</summary>
    private const float PictureScaleWithoutAmount = 1.35f;

    /// <summary>Opacity of the image and the text after the reward has been claimed.</summary>
    private const float TakenPictureAlpha = 0.35f, TakenTextAlpha = 0.7f;

    private readonly ScheduleEventResourceData day;
    private ScheduleEventItemState state;

    private ScheduleEventItem(ScheduleEventResourceData day, ScheduleEventItemState state) => (this.day, this.state) = (day, state);

    public event Action<ScheduleEventItemState>? Clicked;

    public event Action<ResourceType, int>? ResourceTaken;

    public event Action<BowType>? BowTaken;

    public event Action<HatType>? HatTaken;

    public event Action<StickerType>? StickerTaken;

    /// <summary>
    /// Creates the card for one day. The placeholder {0} in <paramref name="title"/> is replaced by <paramref name="index"/>, the day's
    /// number starting at 1.
    /// </summary>
    public static ScheduleEventItem Build(
        PageMaker make, RectTransform parent, ScheduleEventResourceData day, string title, int index, bool isTaken, bool canTake, Vector2 size)
    {
        var button = make.Button(parent, gold: canTake);
        button.Object.Name = $"Day {index}";
        button.Rect.SizeDelta = size;
        button.Interactable = !isTaken;
        var item = button.Object.Add(new ScheduleEventItem(day, new(button.Rect, isTaken, canTake, CanLook: false, day.IsHighlight)));
        button.Clicked += item.OnClick;

        var card = new SceneObject("Contents", button.Transform.Find("Face")).Rect.Stretch();
        card.Object.Add(new LayoutElement { IsIgnored = true });
        int rarity = Math.Max(0, (int)day.Rarity);
        if (day.IsHighlight)
        {
            var halo = make.Paper.Paint(
                card, "Light", (p, s) => Halo.Draw(p, Box(0, 0, s.X, s.Y, 14), P(s.X / 2, s.Y / 2), s.X * 0.34f, rarity), ("day", rarity), overhang: 0);
            halo.Rect.Stretch(WindowEdge, WindowEdge, WindowEdge, TitleTop + TitleHeight + WindowEdge / 2);
        }

        var name = make.Paper.Text(card, canTake ? Localization.Get("lbl_take") : string.Format(title, index), align: SKTextAlign.Center);
        name.Wraps = false;
        name.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -TitleTop - TitleHeight / 2);
        name.Rect.SizeDelta = new(size.X - 2 * WindowEdge, TitleHeight);

        bool hasAmount = day.Amount >= 2;
        float pictureScale = hasAmount ? 1 : PictureScaleWithoutAmount;
        float pictureSpace = size.Y - TitleTop - TitleHeight - (hasAmount ? AmountHeight : 0);
        float pictureCentre = TitleTop + TitleHeight + pictureSpace / 2;
        if (canTake && !day.IsHighlight)
        {
            // The card is gold, so a gold picture needs a pale background.
            var background = make.Paper.Paint(
                card, "Ground", static (p, s) => p.Fill(p.World.Tone(0), Disc(P(s.X / 2, s.Y / 2), s.X / 2)), "day ground", overhang: 0);
            background.Rect.SizeDelta = new(BackgroundSize);
            background.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -pictureCentre);
        }
        var picture = new SceneObject("Picture", card).Add(new Image { IsPointerTarget = false, Sprite = Sprites.Get(day.Sprite) });
        picture.Rect.SizeDelta = new(pictureScale * (day.IsHighlight ? size.X * HighlightPictureWidth : PictureSize));
        picture.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -pictureCentre);

        List<Graphic> texts = [name];
        if (hasAmount)
        {
            var amount = make.Paper.Text(card, NumberFormatHelper.Format(day.Amount), 40, align: SKTextAlign.Center);
            amount.Wraps = false;
            amount.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, AmountHeight / 2 + 6);
            amount.Rect.SizeDelta = new(size.X - 2 * WindowEdge, AmountHeight);
            texts.Add(amount);
        }

        if (isTaken)
        {
            picture.Alpha = TakenPictureAlpha;
            foreach (var text in texts) text.Alpha = TakenTextAlpha;
            var tick = make.Paper.Paint(card, "Taken", static (p, s) => CardParts.Tick(p, P(s.X / 2, s.Y / 2), s.X / 2), "taken", overhang: 0);
            tick.Rect.SizeDelta = new(TickSize);
            tick.Rect.Anchor(0.5f, 1).AnchoredPosition = new(0, -pictureCentre);
        }
        return item;
    }

    private void OnClick()
    {
        if (state.CanTake)
        {
            state = state with { CanTake = false, IsTaken = true };
            switch (day.ItemType)
            {
                case ScheduleEventItemType.Bow:
                    BowTaken?.Invoke(day.BowType);
                    break;
                case ScheduleEventItemType.Hat:
                    HatTaken?.Invoke(day.HatType!.Value);
                    break;
                case ScheduleEventItemType.Sticker:
                    StickerTaken?.Invoke(day.StickerType!.Value);
                    break;
                default:
                    ResourceTaken?.Invoke(day.ResourceType, day.Amount);
                    break;
            }
        }

        Clicked?.Invoke(state);
    }
}
