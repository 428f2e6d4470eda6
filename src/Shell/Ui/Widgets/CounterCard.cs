using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>A sign and a number on a card at the top of a page, as wide as they need.</summary>
public sealed class CounterCard
{
    public const float Height = 60;

    private const float TextSize = 28, SignSize = 40, Side = 14, WideSide = 24;

    private readonly HorizontalLayout face;
    private readonly Label label;

    /// <param name="addSign">Puts before the number what it counts.</param>
    /// <param name="isOpen">More follows behind the number, up to the edge: add it to <see cref="Face"/>.</param>
    public CounterCard(PageMaker make, RectTransform parent, Func<RectTransform, Graphic> addSign, bool isOpen = false)
    {
        Button = make.Button(parent);
        Button.IsNavigable = false;
        Button.Object.Add(new LayoutElement { PreferredHeight = Height });
        face = Button.Object.GetInChildren<HorizontalLayout>(inactiveToo: true)!;
        (face.Padding, face.Spacing, face.Alignment) = (new(Side, 0, isOpen ? 0 : WideSide, 0), 8, new(0, 0.5f));
        Sign = addSign(Face).Rect;
        Sign.SizeDelta = new(SignSize);
        label = make.Paper.Text(Face, "", TextSize);
        label.Wraps = false;
    }

    /// <summary>The card itself; what a click on it does is up to its owner.</summary>
    public Button Button { get; }

    public RectTransform Sign { get; }

    public RectTransform Face => face.Object.Rect;

    public string Text
    {
        set
        {
            label.Text = value;
            Button.Rect.SetSize(new(face.PreferredWidth, Height));
        }
    }
}
