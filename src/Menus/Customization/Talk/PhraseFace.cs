using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Shows a phrase on a card, above a strip in its rarity colour. Locked phrases are faded and have no strip.</summary>
internal sealed class PhraseFace : IconFace
{
    private const float TextSize = 24, Left = 22, Right = 44, MarkSize = 30;

    private readonly Label label;
    private readonly SceneObject newBadge, wornMark, padlock;
    private readonly bool isPrize;
    private int rarity;
    private bool isLocked, isChosen;

    private PhraseFace(Button button, Label label, SceneObject newBadge, SceneObject wornMark, SceneObject padlock, bool isPrize) : base(button) =>
        (this.label, this.newBadge, this.wornMark, this.padlock, this.isPrize) = (label, newBadge, wornMark, padlock, isPrize);

    public static IconFace Build(PageMaker make, RectTransform parent) => Build(make, parent, isPrize: false);

    /// <summary>Creates a phrase card for a list of possible rewards. The card is never marked as new or locked.</summary>
    public static IconFace BuildPrize(PageMaker make, RectTransform parent) => Build(make, parent, isPrize: true);

    private static PhraseFace Build(PageMaker make, RectTransform parent, bool isPrize)
    {
        PhraseFace? face = null;
        var button = new Button();
        var card = make.Paper.Paint(parent, "Slot", () => (face!.rarity, face.isLocked, face.isChosen, button.State), static (p, s, face) =>
        {
            float show = face.State switch { _ when face.isChosen => 10, ControlState.Hover => 9, ControlState.Pressed => 2, _ => Style.StripHeight };
            var shape = Shape.Box(0, 0, s.X, s.Y, Style.CornerRadius);
            if (face.isLocked)
            {
                bool isHighlighted = face.isChosen || face.State == ControlState.Hover;
                CardParts.Card(p, shape, default, 0, Style.Mix(p.World.Tone(0), p.Ink, isHighlighted ? 0.08f : 0.16f));
            }
            else
            {
                CardParts.Card(p, shape, face.isChosen ? Style.Gold : Rarity.Colors[face.rarity], show);
            }
        }, "phrase", overhang: 30);
        card.IsPointerTarget = true;
        card.Rect.Stretch();
        card.Object.Add(button);
        card.Object.Add<ClickSound>();

        var label = make.Paper.Text(card.Rect, "", TextSize);
        label.HasEvenLines = true;
        label.Rect.Stretch(Left, 6, Right, 6);

        var wornMark = AddTick(make, card.Rect, MarkSize);
        var padlock = make.Paper.Icon(card.Rect, Icon.Lock, make.World.Ink.WithAlpha(140));
        padlock.Rect.SizeDelta = new(MarkSize * 0.8f);
        foreach (var mark in new[] { wornMark, padlock }) mark.Rect.Anchor(1, 0).AnchoredPosition = new(-26, 24);
        return face = new(button, label, AddNewBadge(make, card.Rect).Object, wornMark.Object, padlock.Object, isPrize);
    }

    public override void Show(CustomizationItemData item)
    {
        label.Text = item.GetLocalizedName();
        rarity = Math.Max(0, (int)item.Rarity);
    }

    public override void Refresh(CustomizationItemData item, bool isChosen, bool isWorn)
    {
        this.isChosen = isChosen;
        isLocked = !isPrize && !item.IsOwned();
        var ink = PaperWorld.Camp.Ink;
        label.Color = isLocked ? ink.WithAlpha(175) : ink;
        newBadge.SetActive(!isPrize && IsNew(item));
        wornMark.SetActive(isWorn);
        padlock.SetActive(isLocked);
    }
}
