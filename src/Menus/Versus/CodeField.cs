using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// Text field for the eight-digit code of a duel with a friend. Players can type or paste the code. On a game pad, left and right move
/// between the digits, and the confirm button increases a digit by one.
/// </summary>
internal sealed class CodeField : Script, INavigable, ISubmittable, IPressable, IDraggable
{
    /// <summary>Number of digits in a code.</summary>
    public const int Length = 8;

    public const float Width = Length * Digit + (Length - 2) * Gap + Apart;
    public const float Height = 124;

    /// <summary>Width of the box of a digit, in canvas units.</summary>
    private const float Digit = 92;

    private const float Gap = 10;

    /// <summary>Space between the two groups of four digits, in canvas units.</summary>
    private const float Apart = 44;

    private const float Round = 18;
    private const float MarkHeight = 8;

    private readonly TextField input;

    /// <summary>Index of the digit on which the pointer was last pressed.</summary>
    private int pressed;

    private CodeField(TextField input)
    {
        this.input = input;
        input.SetNeighbour(-Vector2.UnitX, null);
        input.SetNeighbour(Vector2.UnitX, null);
    }

    public TextField Text => input;

    public bool IsComplete => input.Text.Length == Length;

    /// <summary>Index of the digit at the caret. If the caret is behind the last digit, this is the last digit.</summary>
    private int Place => PlaceOf(input.Caret);

    public static CodeField Build(PageMaker make, RectTransform parent)
    {
        var row = new SceneObject("Code", parent).Rect;
        row.Object.Add(new LayoutElement { PreferredHeight = Height });
        CodeField code = null!;
        var holes = make.Paper.Paint(row, "Digits", () => (code.input.Text, code.input.Anchor, code.input.Caret, code.input.IsSelected), Draw);
        holes.Rect.SizeDelta = new(Width, Height);

        // The text field itself is invisible. The painted digits show its text.
        var input = TextField.Create(holes.Rect, new TextStyle { Face = Typefaces.Heavy, Size = 40, Color = SKColors.Transparent }, padding: 0);
        input.Limit = Length;
        input.CaretColor = SKColors.Transparent;
        input.SelectionColor = SKColors.Transparent;
        input.Accepts = static (_, _, sign) => char.IsAsciiDigit(sign);
        input.IsWhole = static written => Read(written) is not null;
        input.Refused += () => PaperMotion.Shake(holes.Rect);
        return code = input.Object.Add(new CodeField(input));
    }

    /// <summary>Extracts the eight digits from a typed or copied text and ignores spaces. Returns null if the text isn't a code.</summary>
    public static string? Read(string written)
    {
        string code = string.Concat(written.Where(static sign => !char.IsWhiteSpace(sign)));
        return code.Length == Length && code.All(char.IsAsciiDigit) ? code : null;
    }

    /// <summary>
    /// Moves the caret to the next or previous digit. Only used by game pads, because the text field handles the arrow keys itself.
    /// </summary>
    public void OnMove(Vector2 direction)
    {
        if (direction.X != 0) MarkPlace(Math.Clamp(Place + (int)direction.X, 0, input.Text.Length));
    }

    /// <summary>Increases the digit at the caret by one; 9 becomes 0. An empty box gets a 0. Only used by game pads.</summary>
    public void OnSubmit()
    {
        int place = Place;
        string text = input.Text;
        input.Text = place < text.Length ? $"{text[..place]}{(text[place] - '0' + 1) % 10}{text[(place + 1)..]}" : text + '0';
        MarkPlace(place);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != 0 || pointer.ClickCount != 1) return;
        pressed = PlaceAt(pointer);
        MarkPressed();
    }

    public void OnDrag(PointerEvent pointer)
    {
        int place = PlaceAt(pointer);
        if (place == pressed) MarkPressed();
        else input.Mark(pressed, place);
    }

    private static int PlaceOf(int caret) => Math.Min(caret, Length - 1);

    private static float LeftOf(int digit) => digit * (Digit + Gap) + (digit < Length / 2 ? 0 : Apart - Gap);

    private void MarkPlace(int place) => input.Mark(place, place);

    /// <summary>
    /// Prepares the text for typing after a click on a digit. In an incomplete code, the caret moves there. In a complete code, the whole
    /// code is selected, or only that digit if the player has already edited the code.
    /// </summary>
    private void MarkPressed()
    {
        if (!IsComplete) MarkPlace(pressed);
        else if (input.IsChanged) input.Mark(pressed, pressed + 1);
        else input.Mark(0, Length);
    }

    /// <summary>
    /// Returns the index of the digit under the pointer, or the length of the text if the pointer is behind the last digit.
    /// </summary>
    private int PlaceAt(PointerEvent pointer)
    {
        float x = Canvas.ToLocal(input.Rect, pointer.Position).X - input.Rect.Rect.Left;
        int place = Enumerable.Range(0, Length).Count(digit => x > LeftOf(digit) + Digit);
        return Math.Min(place, input.Text.Length);
    }

    private static void Draw(Paper p, Vector2 size, (string Text, int Anchor, int Caret, bool IsSelected) input)
    {
        var (from, to) = (Math.Min(input.Anchor, input.Caret), Math.Max(input.Anchor, input.Caret));
        for (int i = 0; i < Length; i++)
        {
            float left = LeftOf(i);
            p.Hole(p.World.Tone(input.IsSelected && i >= from && i < to ? 6.1f : 7), 4, Box(left, 0, Digit, Height, Round));

            if (i < input.Text.Length)
                p.Text(input.Text[i..(i + 1)], left + Digit / 2, 92, 84, p.World.Tone(0), SKTextAlign.Center);

            bool hasCaret = input.IsSelected && from == to && i == PlaceOf(input.Caret);
            if (hasCaret)
                p.Fill(Style.Gold, Box(left + Round, Height - MarkHeight * 2, Digit - Round * 2, MarkHeight, MarkHeight / 2));
        }
    }
}
