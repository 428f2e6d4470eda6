using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>What can be pressed.</summary>
public sealed partial class PaperControls
{
    private const float DoorSize = 92, PriceHeight = 38;

    /// <summary>A button with a text, an icon or both. Gold is the next step, once on a page.</summary>
    /// <param name="size">Of the text: 28, or 40 on those higher than 84.</param>
    public Button Button(RectTransform parent, string text = "", Icon? icon = null, bool gold = false, float size = 28) =>
        Button(parent, text, icon, gold ? ButtonEmphasis.Gold : ButtonEmphasis.Pale, size);

    /// <summary>A dark button, for everything that is neither the next step nor a choice.</summary>
    /// <inheritdoc cref="Button(RectTransform, string, Icon?, bool, float)"/>
    public Button QuietButton(RectTransform parent, string text = "", Icon? icon = null, float size = 28) => Button(parent, text, icon, ButtonEmphasis.Quiet, size);

    /// <summary>A way to another page: an icon on a dark card, the name below it.</summary>
    /// <param name="icon">Null if something else stands there.</param>
    public Button Door(RectTransform parent, Icon? icon, string name)
    {
        var door = Button(parent, "", icon, ButtonEmphasis.Quiet, DoorSize * 0.54f);
        door.Rect.SizeDelta = new(DoorSize);
        var label = Text(door.Rect, name, 22, Writing(ButtonEmphasis.Quiet), align: SKTextAlign.Center);
        label.Wraps = false;
        label.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, -27);
        label.Rect.SizeDelta = new(160, 30);
        FaceOf(door).Contents.Add(label);
        return door;
    }

    /// <summary>Writes on a button what it costs, behind its text.</summary>
    /// <returns>The number, which may change.</returns>
    public Label AddPrice(Button button, Icon currency, int amount)
    {
        var face = FaceOf(button);
        var sign = Icon(face.Object.Rect, currency, face.Loudness == ButtonEmphasis.Gold ? world.Ink : null);
        sign.Rect.SizeDelta = new(face.TextSize);
        var number = Text(face.Object.Rect, Letters.Number(amount), face.TextSize, Writing(face.Loudness));
        number.Wraps = false;
        face.Contents.AddRange([sign, number]);
        face.Costs = true;
        return number;
    }

    /// <summary>Adds a price in a line of its own, for high buttons. Without a price the text stands in the middle.</summary>
    /// <returns>Writes the price; 0 takes it away.</returns>
    public Action<int> AddPriceBelow(Button button, Icon currency)
    {
        var face = FaceOf(button);
        var number = Tagged(face.Object.Rect, currency, "");
        var line = number.Rect.Parent!.Object;
        line.Add(new LayoutElement { IsIgnored = true });
        line.Rect.Anchor(0.5f, 0).AnchoredPosition = new(0, PriceHeight);
        face.Contents.AddRange(line.GetAllInChildren<Graphic>());
        return amount =>
        {
            number.Text = Letters.Number(amount);
            line.SetActive(face.Costs = amount > 0);
            face.Object.Get<HorizontalLayout>()!.Padding = new(Margin, 0, Margin, amount > 0 ? PriceHeight : 0);
        };
    }

    /// <summary>A button that is off takes no clicks. Lies unseen on it and does, to say why.</summary>
    public static Button AddReason(Button button)
    {
        var cover = new SceneObject("Reason", button.Rect);
        cover.Rect.Stretch();
        cover.Add<HitArea>();
        return cover.Add<Button>();
    }

    /// <summary>A choice becomes the next step, or the other way round: the chosen one of several cards has the gold button.</summary>
    public static void SetGold(Button button, bool gold) => FaceOf(button).Loudness = gold ? ButtonEmphasis.Gold : ButtonEmphasis.Pale;

    /// <summary>Says that a button spends something without a price on it.</summary>
    public static void SetCosts(Button button, bool costs) => FaceOf(button).Costs = costs;

    /// <summary>Whether keys may take it unasked: it is the next step and costs nothing. Hand it to <see cref="EventSystem.IsNextStep"/>.</summary>
    public static bool IsFreeStep(Selectable control) =>
        control is ClickAnywhereButton || FindFace(control) is { Loudness: ButtonEmphasis.Gold, Costs: false };

    /// <summary>Whether it is the next step.</summary>
    public static bool IsGold(Selectable control) => FindFace(control)?.Loudness == ButtonEmphasis.Gold;

    private static ButtonFace FaceOf(Button button) =>
        FindFace(button) ?? throw new ArgumentException($"{button.Object.Path} was not made here.", nameof(button));

    /// <summary>Its own: a card that can be pressed may have other buttons on it.</summary>
    private static ButtonFace? FindFace(Selectable control) => control.Object.GetAllInChildren<ButtonFace>(inactiveToo: true).FirstOrDefault(face => face.Button == control);

    private Button Button(RectTransform parent, string text, Icon? icon, ButtonEmphasis loudness, float size)
    {
        var button = new Button();
        var made = new ButtonFace { Button = button, Loudness = loudness, TextSize = size };
        var ground = Paint(
            parent, text == "" ? $"{icon}" : text, () => (made.Loudness, button.State), static (p, s, now) => Strip(p, s, now.Loudness, now.State), "strip", overhang: 30);
        ground.IsTarget = true;
        var face = Paint(
            ground.Rect, "Face", () => (made.Loudness, button.State), static (p, s, now) => p.Fill(Face(p, now.Loudness, now.State), Box(0, 0, s.X, s.Y, Corner(s))), "face");
        face.Rect.Stretch();
        face.Object.Add(new HorizontalLayout { Alignment = new(0.5f), Spacing = size * 0.36f, Padding = new(Margin, 0, Margin, 0) });

        if (icon is { } sign)
        {
            var picture = Icon(face.Rect, sign, loudness == ButtonEmphasis.Gold || Icons.IsSign(sign) ? Writing(loudness) : null);
            picture.Rect.SizeDelta = new(size * 1.2f);
            made.Contents.Add(picture);
        }
        if (text != "")
        {
            var label = Text(face.Rect, text, size, Writing(loudness), align: SKTextAlign.Center);
            label.Wraps = false;
            label.Object.Add(new LayoutElement { Yields = true });
            made.Contents.Add(label);
        }
        face.Object.Add(made);
        return ground.Object.Add(button);
    }

    private SKColor Writing(ButtonEmphasis loudness) => loudness == ButtonEmphasis.Quiet ? world.Tone(0.5f) : world.Ink;

    private static float Corner(Vector2 size) => MathF.Min(Style.Round, size.Y * 0.32f);

    /// <summary>What lies under the face: nothing if the button is off, and no shadow while it is pressed down.</summary>
    private static void Strip(Paper p, Vector2 size, ButtonEmphasis loudness, ControlState state)
    {
        if (state == ControlState.Off) return;
        if (state != ControlState.Pressed) p.Shadow(8, 8, Box(0, 0, size.X, size.Y, Corner(size)));
        var color = loudness switch { ButtonEmphasis.Gold => Style.GoldDark, ButtonEmphasis.Pale => p.World.Tone(3.4f), _ => p.World.Tone(7.7f) };
        p.Fill(color, Box(0, Style.Strip, size.X, size.Y, Corner(size)));
    }

    private static SKColor Face(Paper p, ButtonEmphasis loudness, ControlState state) => loudness != ButtonEmphasis.Quiet
        ? CardParts.ButtonFace(p, state, loudness == ButtonEmphasis.Gold)
        : p.World.Tone(state switch { ControlState.Hover => 5.5f, ControlState.Pressed => 6.3f, ControlState.Off => 6.7f, _ => 6 });
}
