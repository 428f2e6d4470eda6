using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

// Buttons and their prices.
public sealed partial class PaperControls
{
    /// <summary>Width and height of a button that opens a page, in canvas units.</summary>
    private const float PageButtonSize = 92;

    /// <summary>Height of the price line in a tall button, in canvas units.</summary>
    private const float PriceHeight = 38;

    /// <summary>Creates a button with text, an icon or both.</summary>
    /// <param name="parent">Parent of the button.</param>
    /// <param name="text">Text on the button, or an empty string for none.</param>
    /// <param name="icon">Icon before the text, or null for none.</param>
    /// <param name="gold">Whether the button is gold, which marks the next step. Use at most one gold button per page.</param>
    /// <param name="size">Font size. Use 28, or 40 if the button is taller than 84 canvas units.</param>
    public Button Button(RectTransform parent, string text = "", Icon? icon = null, bool gold = false, float size = 28) =>
        Button(parent, text, icon, gold ? ButtonEmphasis.Gold : ButtonEmphasis.Pale, size);

    /// <summary>Creates a dark button, for actions that are neither the next step nor a choice.</summary>
    /// <param name="parent">Parent of the button.</param>
    /// <param name="text">Text on the button, or an empty string for none.</param>
    /// <param name="icon">Icon before the text, or null for none.</param>
    /// <param name="size">Font size. Use 28, or 40 if the button is taller than 84 canvas units.</param>
    public Button QuietButton(RectTransform parent, string text = "", Icon? icon = null, float size = 28) =>
        Button(parent, text, icon, ButtonEmphasis.Quiet, size);

    /// <summary>Creates a square button that opens a page, with a caption below.</summary>
    /// <param name="parent">Parent of the button.</param>
    /// <param name="icon">Icon on the button, or null if the caller adds another image.</param>
    /// <param name="name">Caption below the button.</param>
    public Button PageButton(RectTransform parent, Icon? icon, string name)
    {
        var door = Button(parent, "", icon, ButtonEmphasis.Quiet, PageButtonSize * 0.54f);
        door.Rect.SizeDelta = new(PageButtonSize);

        var label = Text(door.Rect, name, 22, GetTextColor(ButtonEmphasis.Quiet), align: SKTextAlign.Center);
        label.Wraps = false;
        label.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, -27);
        label.Rect.SizeDelta = new(160, 30);
        FaceOf(door).Contents.Add(label);
        return door;
    }

    /// <summary>Adds a price after the text of a button.</summary>
    /// <returns>The label with the amount. Use it to change the price later.</returns>
    public Label AddPrice(Button button, Icon currency, int amount)
    {
        var face = FaceOf(button);
        var sign = Icon(face.Object.Rect, currency, face.Emphasis == ButtonEmphasis.Gold ? world.Ink : null);
        sign.Rect.SizeDelta = new(face.TextSize);

        var number = Text(face.Object.Rect, Letters.FormatNumber(amount), face.TextSize, GetTextColor(face.Emphasis));
        number.Wraps = false;

        face.Contents.AddRange([sign, number]);
        face.HasCost = true;
        return number;
    }

    /// <summary>Adds a price below the text of a tall button.</summary>
    /// <returns>A function that sets the price. Pass 0 to hide the price and centre the text.</returns>
    public Action<int> AddPriceBelow(Button button, Icon currency)
    {
        var face = FaceOf(button);
        var number = IconLabel(face.Object.Rect, currency, "");
        var line = number.Rect.Parent!.Object;
        line.Add(new LayoutElement { IsIgnored = true });
        line.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, PriceHeight);
        face.Contents.AddRange(line.GetAllInChildren<Graphic>());

        return amount =>
        {
            bool hasPrice = amount > 0;
            number.Text = Letters.FormatNumber(amount);
            face.HasCost = hasPrice;
            line.SetActive(hasPrice);
            face.Object.Get<HorizontalLayout>()!.Padding = new(ButtonPadding, 0, ButtonPadding, hasPrice ? PriceHeight : 0);
        };
    }

    /// <summary>
    /// Covers a button with an invisible one, which can explain why the button is disabled. Activate the cover only while the button is
    /// disabled, because it receives all clicks.
    /// </summary>
    public static Button AddExplanationButton(Button button)
    {
        var cover = new SceneObject("Reason", button.Rect);
        cover.Rect.Stretch();
        cover.Add<HitArea>();
        return cover.Add<Button>();
    }

    /// <summary>Marks a button as the next step (gold) or as a choice (pale).</summary>
    public static void SetGold(Button button, bool gold) => FaceOf(button).Emphasis = gold ? ButtonEmphasis.Gold : ButtonEmphasis.Pale;

    /// <summary>Sets whether pressing a button costs the player something. Only needed if the button has no price label.</summary>
    public static void SetHasCost(Button button, bool hasCost) => FaceOf(button).HasCost = hasCost;

    /// <summary>
    /// Whether a control is the page's suggested next step and costs nothing. If nothing is selected, the confirm key presses this control.
    /// </summary>
    public static bool IsFreeNextStep(Selectable control) =>
        control is ClickAnywhereButton || FindFace(control) is { Emphasis: ButtonEmphasis.Gold, HasCost: false };

    /// <summary>Whether a control is a gold button, which marks the next step.</summary>
    public static bool IsGold(Selectable control) => FindFace(control)?.Emphasis == ButtonEmphasis.Gold;

    private static ButtonFace FaceOf(Button button) =>
        FindFace(button) ?? throw new ArgumentException($"{button.Object.Path} was not created by {nameof(PaperControls)}.", nameof(button));

    /// <summary>Returns the face of a button, or null for other controls. Ignores the faces of any buttons on top of the control.</summary>
    private static ButtonFace? FindFace(Selectable control) =>
        control.Object.GetAllInChildren<ButtonFace>(includeInactive: true).FirstOrDefault(face => face.Button == control);

    private Button Button(RectTransform parent, string text, Icon? icon, ButtonEmphasis emphasis, float size)
    {
        var button = new Button();
        var made = new ButtonFace { Button = button, Emphasis = emphasis, TextSize = size };
        string name = text == "" ? $"{icon}" : text;
        var background = Paint(
            parent,
            name,
            () => (Emphasis: made.Emphasis, button.State),
            static (p, s, now) => Strip(p, s, now.Emphasis, now.State),
            "strip",
            overhang: 30);
        background.IsPointerTarget = true;

        var face = Paint(
            background.Rect,
            "Face",
            () => (Emphasis: made.Emphasis, button.State),
            static (p, s, now) => p.Fill(Face(p, now.Emphasis, now.State), Box(0, 0, s.X, s.Y, GetCornerRadius(s))),
            "face");
        face.Rect.Stretch();
        face.Object.Add(new HorizontalLayout { Alignment = new(0.5f), Spacing = size * 0.36f, Padding = new(ButtonPadding, 0, ButtonPadding, 0) });

        if (icon is { } sign)
        {
            bool isFlat = emphasis == ButtonEmphasis.Gold || Icons.IsSymbol(sign);
            var picture = Icon(face.Rect, sign, isFlat ? GetTextColor(emphasis) : null);
            picture.Rect.SizeDelta = new(size * 1.2f);
            made.Contents.Add(picture);
        }
        if (text != "")
        {
            var label = Text(face.Rect, text, size, GetTextColor(emphasis), align: SKTextAlign.Center);
            label.Wraps = false;
            label.Object.Add(new LayoutElement { CanShrink = true });
            made.Contents.Add(label);
        }

        face.Object.Add(made);
        return background.Object.Add(button);
    }

    private SKColor GetTextColor(ButtonEmphasis emphasis) => emphasis == ButtonEmphasis.Quiet ? world.Tone(0.5f) : world.Ink;

    private static float GetCornerRadius(Vector2 size) => MathF.Min(Style.CornerRadius, size.Y * 0.32f);

    /// <summary>
    /// Draws the coloured strip below a button's face, and the shadow. A disabled button has neither, and a pressed button has no shadow.
    /// </summary>
    private static void Strip(Paper p, Vector2 size, ButtonEmphasis emphasis, ControlState state)
    {
        if (state == ControlState.Off) return;
        if (state != ControlState.Pressed) p.Shadow(8, 8, Box(0, 0, size.X, size.Y, GetCornerRadius(size)));
        var color = emphasis switch
        {
            ButtonEmphasis.Gold => Style.GoldDark,
            ButtonEmphasis.Pale => p.World.Tone(3.4f),
            _ => p.World.Tone(7.7f),
        };
        p.Fill(color, Box(0, Style.StripHeight, size.X, size.Y, GetCornerRadius(size)));
    }

    private static SKColor Face(Paper p, ButtonEmphasis emphasis, ControlState state)
    {
        if (emphasis != ButtonEmphasis.Quiet)
            return CardParts.GetButtonColor(p, state, emphasis == ButtonEmphasis.Gold);
        return p.World.Tone(state switch { ControlState.Hover => 5.5f, ControlState.Pressed => 6.3f, ControlState.Off => 6.7f, _ => 6 });
    }
}
