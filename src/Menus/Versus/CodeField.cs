using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// Text field for the eight-digit code of a duel with a friend. Players can type or paste the code. On a gamepad, left and right move
/// between the digits, and the confirm button increments the current digit.
/// </summary>
internal sealed class CodeField : Script, INavigable, ISubmittable, IPressable, IDraggable
{
    /// <summary>Number of digits in a code.</summary>
    public const int Length = 8;

    public const float Width = Length * DigitWidth + (Length - 2) * Gap + GroupGap;
    public const float Height = 124;

    /// <summary>Width of a digit's box, in canvas units.</summary>
    private const float DigitWidth = 92;

    private const float Gap = 10;

    /// <summary>Space between the two groups of four digits, in canvas units.</summary>
    private const float GroupGap = 44;

    private const float CornerRadius = 18;
    private const float CaretHeight = 8;

    private readonly TextField input;

    /// <summary>Index of the digit where the pointer was pressed. Dragging selects the digits from there to the pointer.</summary>
    private int pressedDigit;

    private CodeField(TextField input)
    {
        this.input = input;
        input.SetNeighbour(-Vector2.UnitX, null);
        input.SetNeighbour(Vector2.UnitX, null);
    }

    public TextField Input => input;

    public bool IsComplete => input.Text.Length == Length;

    /// <summary>Index of the digit at the caret, or of the last digit if the caret is at the end of the code.</summary>
    private int DigitIndex => GetDigitIndex(input.Caret);

    public static CodeField Build(PageMaker make, RectTransform parent)
    {
        var row = new SceneObject("Code", parent).Rect;
        row.Object.Add(new LayoutElement { PreferredHeight = Height });
        CodeField code = null!;
        var boxes = make.Paper.Paint(row, "Digits", () => (code.input.Text, code.input.Anchor, code.input.Caret, code.input.IsSelected), Draw);
        boxes.Rect.SizeDelta = new(Width, Height);

        // The text field itself is invisible. The painted digits show its text.
        var input = TextField.Create(boxes.Rect, new TextStyle { Face = Typefaces.Heavy, Size = 40, Color = SKColors.Transparent }, padding: 0);
        input.MaxLength = Length;
        input.CaretColor = SKColors.Transparent;
        input.SelectionColor = SKColors.Transparent;
        input.Accepts = static (_, _, character) => char.IsAsciiDigit(character);
        input.IsComplete = static text => Parse(text) is not null;
        input.InputRejected += () => PaperMotion.Shake(boxes.Rect);
        return code = input.Object.Add(new CodeField(input));
    }

    /// <summary>Extracts the eight-digit code from typed or copied text, ignoring spaces. Returns null if the text isn't a code.</summary>
    public static string? Parse(string text)
    {
        string code = string.Concat(text.Where(static character => !char.IsWhiteSpace(character)));
        return code.Length == Length && code.All(char.IsAsciiDigit) ? code : null;
    }

    /// <summary>
    /// Moves the caret one digit to the left or right. Only used for gamepads, because the text field handles the arrow keys itself.
    /// </summary>
    public void OnMove(Vector2 direction)
    {
        if (direction.X != 0) MoveCaret(Math.Clamp(DigitIndex + (int)direction.X, 0, input.Text.Length));
    }

    /// <summary>Increments the digit at the caret, wrapping from 9 to 0. An empty box becomes 0. Only used for gamepads.</summary>
    public void OnSubmit()
    {
        int index = DigitIndex;
        string text = input.Text;
        input.Text = index < text.Length ? $"{text[..index]}{(text[index] - '0' + 1) % 10}{text[(index + 1)..]}" : text + '0';
        MoveCaret(index);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != 0 || pointer.ClickCount != 1) return;
        pressedDigit = GetIndexAt(pointer);
        SelectPressedDigit();
    }

    public void OnDrag(PointerEvent pointer)
    {
        int index = GetIndexAt(pointer);
        if (index == pressedDigit) SelectPressedDigit();
        else input.SetSelection(pressedDigit, index);
    }

    private static int GetDigitIndex(int caret) => Math.Min(caret, Length - 1);

    private static float GetDigitX(int digit) => digit * (DigitWidth + Gap) + (digit < Length / 2 ? 0 : GroupGap - Gap);

    private void MoveCaret(int index) => input.SetSelection(index, index);

    /// <summary>
    /// Moves the caret to the pressed digit. If the code is complete, selects the whole code instead, or only the pressed digit if the
    /// player has already edited the code.
    /// </summary>
    private void SelectPressedDigit()
    {
        if (!IsComplete) MoveCaret(pressedDigit);
        else if (input.IsChanged) input.SetSelection(pressedDigit, pressedDigit + 1);
        else input.SetSelection(0, Length);
    }

    /// <summary>
    /// Returns the index of the digit under the pointer, or the length of the text if the pointer is beyond the last digit.
    /// </summary>
    private int GetIndexAt(PointerEvent pointer)
    {
        float x = Canvas.ToLocal(input.Rect, pointer.Position).X - input.Rect.Rect.Left;
        int index = Enumerable.Range(0, Length).Count(digit => x > GetDigitX(digit) + DigitWidth);
        return Math.Min(index, input.Text.Length);
    }

    private static void Draw(Paper p, Vector2 size, (string Text, int Anchor, int Caret, bool IsSelected) input)
    {
        var (from, to) = (Math.Min(input.Anchor, input.Caret), Math.Max(input.Anchor, input.Caret));
        for (int i = 0; i < Length; i++)
        {
            float left = GetDigitX(i);
            p.Hole(p.World.Tone(input.IsSelected && i >= from && i < to ? 6.1f : 7), 4, Box(left, 0, DigitWidth, Height, CornerRadius));

            if (i < input.Text.Length)
                p.Text(input.Text[i..(i + 1)], left + DigitWidth / 2, 92, 84, p.World.Tone(0), SKTextAlign.Center);

            bool hasCaret = input.IsSelected && from == to && i == GetDigitIndex(input.Caret);
            if (hasCaret)
                p.Fill(Style.Gold, Box(left + CornerRadius, Height - CaretHeight * 2, DigitWidth - CornerRadius * 2, CaretHeight, CaretHeight / 2));
        }
    }
}
