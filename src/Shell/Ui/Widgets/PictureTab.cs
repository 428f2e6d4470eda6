using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// A tab with an image instead of text, used in vertical tab bars at the side of a page. The selected tab is shifted to the right.
/// </summary>
public sealed class PictureTab : UIScript
{
    /// <summary>Width and height of a tab, in canvas units.</summary>
    public const float Size = 116;

    /// <summary>Vertical distance from one tab to the next, in canvas units.</summary>
    public const float Step = 128;

    /// <summary>How far the selected tab is shifted to the right, in canvas units.</summary>
    public const float ChosenOffset = 14;

    private const float PictureSize = 76;

    private readonly Button button;

    /// <summary>Horizontal position of the tab while it isn't selected, in canvas units.</summary>
    private float unchosenX;

    private bool isChosen;

    private PictureTab(Button button) => this.button = button;

    public event Action Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    /// <summary>Creates an unselected tab.</summary>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent of the tab.</param>
    /// <param name="name">Name of the new object.</param>
    /// <param name="sprite">Name of the sprite to show on the tab.</param>
    /// <param name="x">Distance from the left edge of the parent, in canvas units.</param>
    /// <param name="y">Distance from the top edge of the parent, in canvas units.</param>
    public static PictureTab Build(PageMaker make, RectTransform parent, string name, string sprite, float x, float y)
    {
        PictureTab? tab = null;
        var button = new Button();
        var card = make.Paper.Paint(parent, name, () => (tab?.isChosen == true, button.State), Draw, "tab", overhang: 30);
        card.IsPointerTarget = true;
        card.Rect.Place(x, y, Size, Size);
        card.Object.Add(button);
        card.Object.Add<ClickSound>();
        card.Object.Add(new DimWhileLocked(button, () => tab!.isChosen));

        new SceneObject("Picture", card.Rect)
            .Add(new Image { Sprite = Sprites.Get(sprite), IsPointerTarget = false })
            .Rect.SizeDelta = new(PictureSize);
        tab = card.Object.Add(new PictureTab(button) { unchosenX = card.Rect.AnchoredPosition.X });
        return tab;

        static void Draw(Paper p, Vector2 size, (bool IsChosen, ControlState Control) state)
        {
            float unchosenTone = state.Control == ControlState.Hover ? 0.8f : 1.2f;
            var face = p.World.Tone(state.IsChosen ? 0 : unchosenTone);
            var (stripColor, stripHeight) = state.IsChosen ? (Style.Gold, 10) : (p.World.Tone(4), Style.StripHeight);
            CardParts.Card(p, Shape.Box(0, 0, size.X, size.Y, Style.CornerRadius), stripColor, stripHeight, face);
        }
    }

    public void SetChosen(bool chosen)
    {
        isChosen = chosen;
        button.Rect.AnchoredPosition = button.Rect.AnchoredPosition with { X = unchosenX + (chosen ? ChosenOffset : 0) };
    }
}
