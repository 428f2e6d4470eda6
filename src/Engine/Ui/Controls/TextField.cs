using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Single-line text field. The player can type while the field is selected. Enter submits the text, and Escape discards the changes.
/// </summary>
public sealed class TextField : Selectable, IDraggable, ISelectionUpdate, ISubmittable
{
    /// <summary>Duration of one on-and-off blink of the caret.</summary>
    private const double BlinkSeconds = 1.06;

    private const float CaretWidth = 3;

    /// <summary>The field that currently receives text input. Other fields must not stop this input when they close.</summary>
    private static TextField? writer;

    private RectTransform area = null!;
    private Sketch marks = null!;
    private string text = "";
    private string before = "";
    private int caret, anchor;
    private float scrolled;
    private double lastTyped;
    private bool isEditing, isShifted, isCommanding;
    private long readFrame = -1;

    /// <summary>Label that displays the text. Doesn't interpret markup, because players can type anything.</summary>
    public Label Label { get; private set; } = null!;

    /// <summary>Label that is visible while the field is empty.</summary>
    public Label Hint { get; private set; } = null!;

    /// <summary>Maximum number of characters, or 0 for no limit.</summary>
    public int Limit { get; set; }

    /// <summary>
    /// Decides whether a character may be inserted at an index of a text. Called for every typed or pasted character. Null accepts
    /// everything.
    /// </summary>
    public Func<string, int, char, bool>? Accepts { get; set; }

    /// <summary>
    /// Decides whether a text is complete, such as a room code with all its digits. Pasting a complete text replaces the whole content.
    /// Typing after a click elsewhere also replaces content that is complete.
    /// </summary>
    public Func<string, bool>? IsWhole { get; set; }

    /// <summary>Whether typing reselects the field after the player has clicked elsewhere. For popups with a single text field.</summary>
    public bool CatchesTyping
    {
        get;
        set
        {
            field = value;
            if (!value && !isEditing) StopWriting();
        }
    }

    public SKColor CaretColor { get; set; } = SKColors.Black;

    public SKColor SelectionColor { get; set; } = new(60, 140, 255, 110);

    /// <summary>Raised when the text changes, whether through the player or through code.</summary>
    public event Action<string>? TextChanged;

    /// <summary>
    /// Raised when the player confirms the field with a game pad. Since game pads can't type, a page can offer something else instead.
    /// </summary>
    public event Action? Pressed;

    /// <summary>Raised with the current text when the player presses Enter.</summary>
    public event Action<string>? Submitted;

    /// <summary>Raised when some or all of the typed or pasted text is rejected.</summary>
    public event Action? Refused;

    /// <summary>Raised with the current text when the field is deselected.</summary>
    public event Action<string>? EditingEnded;

    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (value == text) return;
            Change(value, value.Length);
        }
    }

    /// <summary>
    /// Index at which the next character is inserted. The selected text lies between this index and the <see cref="Anchor"/>.
    /// </summary>
    public int Caret => caret;

    /// <summary>Fixed end of the text selection. Equal to <see cref="Caret"/> if no text is selected.</summary>
    public int Anchor => anchor;

    public string SelectedText => text[Start..End];

    /// <summary>Whether the text has changed since the field was selected. If so, Escape restores the earlier text.</summary>
    public bool IsChanged => isEditing && text != before;

    private int Start => Math.Min(caret, anchor);

    private int End => Math.Max(caret, anchor);

    private bool IsCommandHeld => IsHeld(KeyCode.LeftControl, KeyCode.RightControl) || IsHeld(KeyCode.LeftCommand, KeyCode.RightCommand);

    /// <summary>Creates a text field that fills its parent.</summary>
    /// <param name="parent">Rectangle to fill.</param>
    /// <param name="style">Style of the text. The hint is a paler version of it.</param>
    /// <param name="hint">Text to show while the field is empty.</param>
    /// <param name="padding">Space to the left and right of the text, in canvas units.</param>
    /// <param name="beside">Additional space on the right, for example for a button.</param>
    public static TextField Create(RectTransform parent, TextStyle style, string hint = "", float padding = 20, float beside = 0)
    {
        var frame = new SceneObject("TextField", parent);
        frame.Rect.Stretch();
        frame.Add<HitArea>();
        var field = new TextField { CaretColor = style.Color };

        field.area = new SceneObject("Area", frame.Rect).Rect.Stretch(padding, 0, padding + beside);
        field.area.Object.Add<Mask>();

        field.marks = new SceneObject("Marks", field.area).Add(new Sketch { Drawer = field.DrawMarks, State = field.LookOfMarks });
        field.marks.Rect.Stretch();

        field.Hint = AddLabel("Hint", style with { Color = style.Color.WithAlpha(160) });
        field.Hint.Text = hint;
        field.Hint.Rect.Stretch(CaretWidth + 5); // to the right of the caret
        field.Label = AddLabel("Text", style);
        field.area.SizeChanged += field.ShowCaret;

        return frame.Add(field);

        Label AddLabel(string name, TextStyle look)
        {
            var holder = new SceneObject(name, field.area);
            var label = holder.Add(new Label { IsPlain = true, Wraps = false, Style = look with { VerticalAlign = VerticalAlign.Middle } });
            label.Rect.Stretch();
            return label;
        }
    }

    /// <summary>Selects the field and all of its text.</summary>
    public void StartEditing()
    {
        Select();
        Mark(0, text.Length);
    }

    /// <summary>Selects the text between two indices.</summary>
    /// <param name="from">New position of the <see cref="Anchor"/>.</param>
    /// <param name="to">New position of the <see cref="Caret"/>.</param>
    public void Mark(int from, int to)
    {
        anchor = Math.Clamp(from, 0, text.Length);
        caret = Math.Clamp(to, 0, text.Length);
        ShowCaret();
    }

    /// <summary>
    /// Inserts text at the caret, in place of the selected text. Characters that aren't accepted or don't fit are left out. If nothing can
    /// be inserted, the selected text stays.
    /// </summary>
    public void Insert(string written)
    {
        string rest = text.Remove(Start, End - Start);
        int at = Start;
        string refused = "";
        var elements = StringInfo.GetTextElementEnumerator(written);

        while (elements.MoveNext())
        {
            string element = elements.GetTextElement();
            if (element.Any(char.IsControl)) continue;

            // A letter with a separate combining accent may be rejected, although the same letter as a single character is accepted.
            if (!IsAccepted(element)) element = element.Normalize();

            bool hasRoom = Limit <= 0 || rest.Length + element.Length <= Limit;
            if (!hasRoom || !IsAccepted(element))
            {
                refused += element;
                if (hasRoom) continue;
                break;
            }

            rest = rest.Insert(at, element);
            at += element.Length;
        }

        bool isForNothing = at == Start && refused != "";
        // Surplus spaces in pasted text are dropped silently, as long as some of the text is accepted.
        if (isForNothing || !string.IsNullOrWhiteSpace(refused)) Refused?.Invoke();
        if (isForNothing) return;

        if (rest != text) Change(rest, at);
        else Mark(at, at);

        bool IsAccepted(string element) => Accepts is null || element.All(c => Accepts(rest, at, c));
    }

    public bool OnUpdateSelected()
    {
        var input = Stage.Input;
        readFrame = Stage.Clock.Frame;
        bool isRead = false;

        foreach (var happened in input.Events)
        {
            isRead |= happened is InputEvent.Text or InputEvent.Key { Down: true, Code: not (KeyCode.Up or KeyCode.Down) };
            if (happened is InputEvent.Text typed) Insert(typed.Written);
            else if (happened is InputEvent.Key key) Take(key);
            if (!IsSelected) break;
        }

        // Game pads can't type, so they may always move the selection.
        return isRead || (input.HasKeyboard && !input.IsHeld(KeyCode.Up) && !input.IsHeld(KeyCode.Down));
    }

    /// <summary>Called for game pads only, because <see cref="OnUpdateSelected"/> handles the Enter key.</summary>
    public void OnSubmit() => Pressed?.Invoke();

    public override void OnSelect()
    {
        isEditing = true;
        before = text;
        isShifted = IsHeld(KeyCode.LeftShift, KeyCode.RightShift);
        isCommanding = IsCommandHeld;
        StartWriting();
        ShowCaret();
    }

    public override void OnDeselect()
    {
        isEditing = false;
        if (!CatchesTyping) StopWriting();
        anchor = caret;
        EditingEnded?.Invoke(text);
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsPressed) return;

        int at = IndexAt(pointer);
        if (pointer.ClickCount == 1) Mark(IsHeld(KeyCode.LeftShift, KeyCode.RightShift) ? anchor : at, at);
        else if (pointer.ClickCount == 2) Mark(Pass(char.IsLetterOrDigit, at, -1), Pass(char.IsLetterOrDigit, at, 1));
        else Mark(0, text.Length);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsPressed) Mark(anchor, IndexAt(pointer));
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (isEditing) OnDeselect();
        StopWriting();
    }

    protected internal override void OnFrame()
    {
        var events = EventSystem.Current;
        if (!CatchesTyping || events.Selected?.Get<TextField>() is not null) return;
        if (writer != this) StartWriting();

        bool isAlreadyRead = readFrame == Stage.Clock.Frame; // the field was still selected earlier in this frame
        if (isAlreadyRead || !Stage.Input.Events.Any(IsWriting) || !Navigation.IsReachable(events, this)) return;

        Select();
        Mark(IsWhole?.Invoke(text) == true ? 0 : text.Length, text.Length);
        OnUpdateSelected();
    }

    /// <summary>
    /// Whether an input event types, pastes or deletes text. Spaces don't count, because the space bar may just have pressed a button.
    /// </summary>
    private bool IsWriting(InputEvent happened) =>
        (happened is InputEvent.Text typed && !string.IsNullOrWhiteSpace(typed.Written))
        || (happened is InputEvent.Key { Down: true } key && IsEditingKey(key.Code));

    private bool IsEditingKey(KeyCode key) => key is KeyCode.Backspace or KeyCode.Delete || (key == KeyCode.V && IsCommandHeld);

    /// <summary>Starts text input. Otherwise, the operating system reports only key presses and no text.</summary>
    private void StartWriting()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Rect.WorldCorners(corners);
        Stage.Platform.StartWriting(Area.Between(Canvas.ToPixels(corners[0]), Canvas.ToPixels(corners[2])));
        writer = this;
    }

    private void StopWriting()
    {
        if (writer != this) return;
        Stage.Platform.StopWriting();
        writer = null;
    }

    /// <summary>
    /// Handles a key event. Keeps track of the modifier keys itself, because a whole key combination can arrive within one frame.
    /// </summary>
    private void Take(InputEvent.Key key)
    {
        switch (key.Code)
        {
            case KeyCode.LeftShift or KeyCode.RightShift:
                isShifted = key.Down;
                break;
            case KeyCode.LeftControl or KeyCode.RightControl or KeyCode.LeftCommand or KeyCode.RightCommand:
                isCommanding = key.Down;
                break;
            default:
                if (key.Down) Press(key.Code, key.Repeated);
                break;
        }
    }

    private void Press(KeyCode key, bool isRepeated)
    {
        switch (key)
        {
            case KeyCode.Enter or KeyCode.KeypadEnter when isRepeated: // still held from selecting the field
                break;
            case KeyCode.Enter or KeyCode.KeypadEnter:
                EventSystem.Current.Select(null);
                Submitted?.Invoke(text);
                break;
            case KeyCode.Escape:
                Text = before;
                EventSystem.Current.Select(null);
                break;

            case KeyCode.Left: Go(Start == End || isShifted ? Next(-1, isCommanding) : Start); break;
            case KeyCode.Right: Go(Start == End || isShifted ? Next(1, isCommanding) : End); break;
            case KeyCode.Home: Go(0); break;
            case KeyCode.End: Go(text.Length); break;
            case KeyCode.Backspace: Delete(-1, isCommanding); break;
            case KeyCode.Delete: Delete(1, isCommanding); break;

            case KeyCode.A when isCommanding: Mark(0, text.Length); break;
            case KeyCode.C when isCommanding: Copy(); break;
            case KeyCode.X when isCommanding: Copy(); Insert(""); break;
            case KeyCode.V when isCommanding:
                string copied = Stage.Platform.Clipboard;
                if (IsWhole?.Invoke(copied) == true) Mark(0, text.Length);
                Insert(copied);
                break;
        }
    }

    private bool IsHeld(KeyCode left, KeyCode right) => Stage.Input.IsHeld(left) || Stage.Input.IsHeld(right);

    private void Go(int to) => Mark(isShifted ? anchor : to, to);

    private void Copy()
    {
        if (Start < End) Stage.Platform.Clipboard = SelectedText;
    }

    /// <summary>Deletes the selected text or, if none is selected, the next character or word.</summary>
    /// <param name="direction">-1 deletes to the left, 1 to the right.</param>
    /// <param name="word">Whether to delete a whole word.</param>
    private void Delete(int direction, bool word)
    {
        if (Start == End) anchor = Next(direction, word);
        if (Start < End) Change(text.Remove(Start, End - Start), Start);
    }

    /// <summary>Returns the next caret position to the left (-1) or right (1), by character or by word.</summary>
    private int Next(int direction, bool word)
    {
        if (word) return Pass(char.IsLetterOrDigit, Pass(c => !char.IsLetterOrDigit(c), caret, direction), direction);
        if (direction > 0) return caret + StringInfo.GetNextTextElementLength(text, caret);

        int last = 0;
        for (int at = 0; at < caret; at += StringInfo.GetNextTextElementLength(text, at)) last = at;
        return last;
    }

    /// <summary>Skips adjacent characters of a kind to the left (-1) or right (1), and returns the index behind them.</summary>
    private int Pass(Func<char, bool> isOfKind, int from, int direction)
    {
        int at = from;
        int beside = direction < 0 ? -1 : 0;
        while (at + beside >= 0 && at + beside < text.Length && isOfKind(text[at + beside])) at += direction;
        return at;
    }

    private void Change(string to, int caretAt)
    {
        text = Label.Text = to;
        Hint.Enabled = to == "";
        Mark(caretAt, caretAt);
        TextChanged?.Invoke(to);
    }

    private int IndexAt(PointerEvent pointer)
    {
        var at = Canvas.ToLocal(Label.Rect, pointer.Position);
        var own = Label.Rect.Rect;
        return Label.Layout.IndexAt(at.X - own.Left, own.Top - at.Y);
    }

    /// <summary>Scrolls the text until the caret is visible, and restarts its blinking.</summary>
    private void ShowCaret()
    {
        if (!IsRunning) return;
        lastTyped = Stage.Clock.UnscaledNow;
        var line = Label.Layout.Lines[0];

        float at = Label.Layout.Caret(caret).Left;
        float room = MathF.Max(0, area.Width - CaretWidth);
        scrolled = line.Width <= room ? 0 : Math.Clamp(Math.Clamp(scrolled, at - room, at), line.X, line.X + line.Width - room);
        Label.Rect.AnchoredPosition = new(-scrolled, 0);
    }

    /// <summary>Returns everything that the drawing of the caret and the selection depends on.</summary>
    private object? LookOfMarks() => isEditing ? (Label.Layout, anchor, caret, scrolled, IsCaretShown) : null;

    private bool IsCaretShown => (Stage.Clock.UnscaledNow - lastTyped) % BlinkSeconds <= BlinkSeconds / 2;

    private void DrawMarks(SKCanvas canvas, Vector2 size)
    {
        if (!isEditing) return;

        using var paint = new SKPaint { Color = SelectionColor };
        SKRect from = Label.Layout.Caret(Start), to = Label.Layout.Caret(End);
        if (Start < End) canvas.DrawRect(new(from.Left - scrolled, from.Top, to.Left - scrolled, from.Bottom), paint);

        if (!IsCaretShown) return;

        var at = Label.Layout.Caret(caret);
        paint.Color = CaretColor;
        canvas.DrawRect(SKRect.Create(at.Left - scrolled + 1, at.Top, CaretWidth, at.Height), paint);
    }
}
