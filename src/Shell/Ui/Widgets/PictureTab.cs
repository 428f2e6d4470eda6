using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>The way to one part of a page: a card with a picture, in a column with others. The chosen one stands out to the right.</summary>
public sealed class PictureTab : UIScript
{
    public const float Size = 116, Step = 128, Shift = 14;

    private const float PictureSize = 76;

    private readonly Button button;
    private float home;
    private bool isChosen;

    private PictureTab(Button button) => this.button = button;

    public event Action Clicked { add => button.Clicked += value; remove => button.Clicked -= value; }

    /// <param name="sprite">The path of its picture.</param>
    /// <param name="x">From the left edge of its parent.</param>
    /// <param name="y">From the upper one.</param>
    public static PictureTab Build(PageMaker make, RectTransform parent, string name, string sprite, float x, float y)
    {
        PictureTab? tab = null;
        var button = new Button();
        var card = make.Paper.Paint(parent, name, () => (tab?.isChosen == true, button.State), Draw, "tab", overhang: 30);
        card.IsTarget = true;
        card.Rect.Place(x, y, Size, Size);
        card.Object.Add(button);
        card.Object.Add<ClickSound>();
        card.Object.Add(new DimWhileLocked(button, () => tab!.isChosen));
        new SceneObject("Picture", card.Rect).Add(new Image { Sprite = Sprites.Get(sprite), IsTarget = false }).Rect.SizeDelta = new(PictureSize);
        tab = card.Object.Add(new PictureTab(button) { home = card.Rect.AnchoredPosition.X });
        return tab;

        static void Draw(Paper p, Vector2 size, (bool IsChosen, ControlState Control) now)
        {
            var face = now.IsChosen ? p.World.Tone(0) : p.World.Tone(now.Control == ControlState.Hover ? 0.8f : 1.2f);
            CardParts.Card(p, Shape.Box(0, 0, size.X, size.Y, Style.Round), now.IsChosen ? Style.Gold : p.World.Tone(4), now.IsChosen ? 10 : Style.Strip, face);
        }
    }

    public void SetChosen(bool chosen)
    {
        isChosen = chosen;
        button.Rect.AnchoredPosition = button.Rect.AnchoredPosition with { X = home + (chosen ? Shift : 0) };
    }
}
