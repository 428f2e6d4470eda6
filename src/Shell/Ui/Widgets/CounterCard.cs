using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Ui;

/// <summary>A sign and a number on a card at the top of a page, as wide as they need.</summary>
public sealed class CounterCard
{
    public const float Height = 60;

    private const float TextSize = 28, SignSize = 40, Side = 14, WideSide = 24;
    private const float PlusSize = 26, PlusWidth = 58, PlusEdge = 6, Finger = 10;

    private readonly HorizontalLayout face;
    private readonly Label label;

    /// <param name="addSign">Puts before the number what it counts.</param>
    /// <param name="isOpen">See <see cref="IsOpen"/>.</param>
    public CounterCard(PageMaker make, RectTransform parent, Func<RectTransform, Graphic> addSign, bool isOpen = false)
    {
        Button = make.Button(parent);
        Button.IsNavigable = false;
        Button.Object.Add(new LayoutElement { PreferredHeight = Height });
        face = Button.Object.GetInChildren<HorizontalLayout>(inactiveToo: true)!;
        (face.Spacing, face.Alignment, IsOpen) = (8, new(0, 0.5f), isOpen);
        Sign = addSign(Face).Rect;
        Sign.SizeDelta = new(SignSize);
        label = make.Paper.Text(Face, "", TextSize);
        label.Wraps = false;
    }

    /// <summary>The card itself; what a click on it does is up to its owner.</summary>
    public Button Button { get; }

    public RectTransform Sign { get; }

    public RectTransform Face => face.Object.Rect;

    /// <summary>More follows behind the number, up to the edge: add it to <see cref="Face"/>.</summary>
    public bool IsOpen { set => face.Padding = new(Side, 0, value ? 0 : WideSide, 0); }

    /// <summary>Write it again when something else on the card has changed its width.</summary>
    public string Text
    {
        set
        {
            label.Text = value;
            Button.Rect.SetSize(new(face.PreferredWidth, Height));
        }
    }

    /// <summary>A button on the button: its end is darker while it is meant. A finger may miss it a little. The card has to be open for it.</summary>
    public Button AddPlus(PageMaker make)
    {
        var button = new Button();
        var plus = make.Paper.Paint(Face, "Plus", () => button.State, Draw, "plus");
        plus.Rect.SizeDelta = new(PlusWidth, Height);
        new SceneObject("Finger", plus.Rect).Add<HitArea>().Rect.Stretch(0, -Finger, -Finger, -Finger);
        plus.Object.Add(button);
        plus.Object.Add<ClickSound>();
        return button;

        static void Draw(Paper p, Vector2 size, ControlState state)
        {
            if (state is ControlState.Hover or ControlState.Pressed)
            {
                float tone = state == ControlState.Hover ? 1 : 2;
                p.Fill(p.World.Tone(tone), Shape.Box(PlusEdge, PlusEdge, size.X - 2 * PlusEdge, size.Y - 2 * PlusEdge, Style.Round - PlusEdge));
            }
            Icons.Flat(p, Look.Icon.Plus, Shape.P(size.X / 2, size.Y / 2), PlusSize / 2, p.Ink);
        }
    }
}
