using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Menus;

/// <summary>
/// The eight digits by which friends meet, each in a hole of its own. They are typed like any text; who has a game pad goes from one to the next, and turns it with the
/// button that confirms.
/// </summary>
internal sealed class CodeField : Script, INavigable, ISubmittable, IPressable, IDraggable
{
    public const int Length = 8;

    public const float Width = Length * Digit + (Length - 2) * Gap + Apart, Height = 124;

    private const float Digit = 92, Gap = 10, Apart = 44, Round = 18, MarkHeight = 8;

    private readonly TextField input;
    private int pressed;

    private CodeField(TextField input)
    {
        this.input = input;
        input.SetNeighbour(-Vector2.UnitX, null);
        input.SetNeighbour(Vector2.UnitX, null);
    }

    public TextField Text => input;

    public bool IsComplete => input.Text.Length == Length;

    /// <summary>Where the next digit goes; on the last one at the end.</summary>
    private int Place => PlaceOf(input.Caret);

    public static CodeField Build(PageMaker make, RectTransform parent)
    {
        var row = new SceneObject("Code", parent).Rect;
        row.Object.Add(new LayoutElement { PreferredHeight = Height });
        CodeField code = null!;
        var holes = make.Paper.Paint(row, "Digits", () => (code.input.Text, code.input.Anchor, code.input.Caret, code.input.IsSelected), Draw);
        holes.Rect.SizeDelta = new(Width, Height);
        // The input writes unseen, the holes show it.
        var input = TextField.Create(holes.Rect, new TextStyle { Face = Typefaces.Heavy, Size = 40, Color = SKColors.Transparent }, padding: 0);
        (input.Limit, input.CaretColor, input.SelectionColor) = (Length, SKColors.Transparent, SKColors.Transparent);
        input.Accepts = static (_, _, sign) => char.IsAsciiDigit(sign);
        input.IsWhole = static written => Read(written) is not null;
        input.Refused += () => PaperMotion.Shake(holes.Rect);
        return code = input.Object.Add(new CodeField(input));
    }

    /// <summary>A code as somebody has written or copied it, perhaps in two groups; null if it is none.</summary>
    public static string? Read(string written)
    {
        string code = string.Concat(written.Where(static sign => !char.IsWhiteSpace(sign)));
        return code.Length == Length && code.All(char.IsAsciiDigit) ? code : null;
    }

    /// <summary>Only from a game pad: the keyboard moves the caret itself.</summary>
    public void OnMove(Vector2 direction)
    {
        if (direction.X != 0) MarkPlace(Math.Clamp(Place + (int)direction.X, 0, input.Text.Length));
    }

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

    /// <summary>There is no room for more in a whole code, so what is typed next replaces it, or, once the player has written it himself, the digit that he pressed.</summary>
    private void MarkPressed()
    {
        if (!IsComplete) MarkPlace(pressed);
        else if (input.IsChanged) input.Mark(pressed, pressed + 1);
        else input.Mark(0, Length);
    }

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
            if (i < input.Text.Length) p.Text(input.Text[i..(i + 1)], left + Digit / 2, 92, 84, p.World.Tone(0), SKTextAlign.Center);
            if (input.IsSelected && from == to && i == PlaceOf(input.Caret)) p.Fill(Style.Gold, Box(left + Round, Height - MarkHeight * 2, Digit - Round * 2, MarkHeight, MarkHeight / 2));
        }
    }
}
