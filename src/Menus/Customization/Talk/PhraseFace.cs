using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Customization;

/// <summary>Shows a phrase on a card with a strip in the colour of its rarity. A locked phrase is faint and has no strip.</summary>
internal sealed class PhraseFace : IconFace
{
    private const float TextSize = 24, Left = 22, Right = 44, Mark = 30;

    private readonly Label words;
    private readonly SceneObject news, worn, padlock;
    private readonly bool isPrize;
    private int rarity;
    private bool isLocked, isChosen;

    private PhraseFace(Button button, Label words, SceneObject news, SceneObject worn, SceneObject padlock, bool isPrize) : base(button) =>
        (this.words, this.news, this.worn, this.padlock, this.isPrize) = (words, news, worn, padlock, isPrize);

    public static IconFace Build(PageMaker make, RectTransform place) => Build(make, place, isPrize: false);

    /// <summary>Creates a phrase card for a list of possible rewards. The card never looks new or locked.</summary>
    public static IconFace BuildPrize(PageMaker make, RectTransform place) => Build(make, place, isPrize: true);

    private static PhraseFace Build(PageMaker make, RectTransform place, bool isPrize)
    {
        PhraseFace? face = null;
        var button = new Button();
        var card = make.Paper.Paint(place, "Slot", () => (face!.rarity, face.isLocked, face.isChosen, button.State), static (p, s, face) =>
        {
            float show = face.State switch { _ when face.isChosen => 10, ControlState.Hover => 9, ControlState.Pressed => 2, _ => Style.Strip };
            var shape = Shape.Box(0, 0, s.X, s.Y, Style.Round);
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
        card.IsTarget = true;
        card.Rect.Stretch();
        card.Object.Add(button);
        card.Object.Add<ClickSound>();

        var words = make.Paper.Text(card.Rect, "", TextSize);
        words.HasEvenLines = true;
        words.Rect.Stretch(Left, 6, Right, 6);

        var worn = AddTick(make, card.Rect, Mark);
        var padlock = make.Paper.Icon(card.Rect, Icon.Lock, make.World.Ink.WithAlpha(140));
        padlock.Rect.SizeDelta = new(Mark * 0.8f);
        foreach (var mark in new[] { worn, padlock }) mark.Rect.Anchor(1, 0).AnchoredPosition = new(-26, 24);
        return face = new(button, words, AddNewBadge(make, card.Rect).Object, worn.Object, padlock.Object, isPrize);
    }

    public override void Show(CustomizationItemData item)
    {
        words.Text = item.GetLocalizedName();
        rarity = Math.Max(0, (int)item.Rarity);
    }

    public override void Refresh(CustomizationItemData item, bool isChosen, bool isWorn)
    {
        this.isChosen = isChosen;
        isLocked = !isPrize && !item.IsOwned();
        var ink = PaperWorld.Camp.Ink;
        words.Color = isLocked ? ink.WithAlpha(175) : ink;
        news.SetActive(!isPrize && IsNew(item));
        worn.SetActive(isWorn);
        padlock.SetActive(isLocked);
    }
}
