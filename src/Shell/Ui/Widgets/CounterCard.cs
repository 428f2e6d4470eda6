using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Ui;

/// <summary>
/// A card with an icon and a number, such as the coin counter at the top of a page. The card's width adjusts to its content.
/// </summary>
public sealed class CounterCard
{
    public const float Height = 60;

    private const float TextSize = 28, IconSize = 40;

    /// <summary>Space to the left of the icon, and to the right of the number if nothing follows it, in canvas units.</summary>
    private const float LeftPadding = 14, RightPadding = 24;

    /// <summary>Size of the plus sign, and width of the button around it, in canvas units.</summary>
    private const float PlusSize = 26, PlusWidth = 58;

    /// <summary>Gap between the edge of the plus button and its hover highlight, in canvas units.</summary>
    private const float HighlightInset = 6;

    /// <summary>How far the plus button's touch area extends beyond the card, in canvas units.</summary>
    private const float TouchMargin = 10;

    private readonly HorizontalLayout row;
    private readonly Label label;

    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent of the card.</param>
    /// <param name="addIcon">Creates the icon as a child of the given parent.</param>
    /// <param name="hasTrailingContent">Initial value of <see cref="HasTrailingContent"/>.</param>
    public CounterCard(PageMaker make, RectTransform parent, Func<RectTransform, Graphic> addIcon, bool hasTrailingContent = false)
    {
        Button = make.Button(parent);
        Button.IsNavigable = false;
        Button.Object.Add(new LayoutElement { PreferredHeight = Height });
        row = Button.Object.GetInChildren<HorizontalLayout>(includeInactive: true)!;

        row.Spacing = 8;
        row.Alignment = new(0, 0.5f);
        HasTrailingContent = hasTrailingContent;
        Icon = addIcon(Row).Rect;
        Icon.SizeDelta = new(IconSize);
        label = make.Paper.Text(Row, "", TextSize);
        label.Wraps = false;
    }

    /// <summary>Button that covers the entire card. Add a click handler to make the card respond to clicks.</summary>
    public Button Button { get; }

    public RectTransform Icon { get; }

    /// <summary>
    /// Row that contains the icon and the number. Other content can follow them if <see cref="HasTrailingContent"/> is true.
    /// </summary>
    public RectTransform Row => row.Object.Rect;

    /// <summary>Whether other content follows the number. If so, the card has no padding on its right side.</summary>
    public bool HasTrailingContent { set => row.Padding = new(LeftPadding, 0, value ? 0 : RightPadding, 0); }

    /// <summary>Text next to the icon. Setting it updates the width of the card, so set it again after changing other content.</summary>
    public string Text
    {
        set
        {
            label.Text = value;
            Button.Rect.SetSize(new(row.PreferredWidth, Height));
        }
    }

    /// <summary>Adds a plus button at the right end of the card. Requires <see cref="HasTrailingContent"/>.</summary>
    public Button AddPlus(PageMaker make)
    {
        var button = new Button();
        var plus = make.Paper.Paint(Row, "Plus", () => button.State, Draw, "plus");
        plus.Rect.SizeDelta = new(PlusWidth, Height);
        new SceneObject("Finger", plus.Rect).Add<HitArea>().Rect.Stretch(0, -TouchMargin, -TouchMargin, -TouchMargin);
        plus.Object.Add(button);
        plus.Object.Add<ClickSound>();
        return button;

        static void Draw(Paper p, Vector2 size, ControlState state)
        {
            if (state is ControlState.Hover or ControlState.Pressed)
            {
                float tone = state == ControlState.Hover ? 1 : 2;
                var highlight = Shape.Box(
                    HighlightInset, HighlightInset,
                    size.X - 2 * HighlightInset, size.Y - 2 * HighlightInset,
                    Style.CornerRadius - HighlightInset);
                p.Fill(p.World.Tone(tone), highlight);
            }
            Icons.DrawFlat(p, Look.Icon.Plus, Shape.P(size.X / 2, size.Y / 2), PlusSize / 2, p.Ink);
        }
    }
}
