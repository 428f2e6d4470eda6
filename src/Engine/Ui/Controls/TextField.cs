using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// Single-line text field. The player can type while the field is selected. Enter submits the text, and Escape discards the changes.
/// </summary>
public sealed class TextField : Selectable, IDraggable, ISelectionUpdate, ISubmittable
{
    /// <summary>Duration of one blink cycle of the caret (on and off), in seconds.</summary>
    private const double BlinkSeconds = 1.06;

    private const float CaretWidth = 3;

    /// <summary>The text field that started the platform's text input, or null if none did. Only this field may stop the input.</summary>
    private static TextField? inputOwner;

    private RectTransform area = null!;
    private Sketch caretAndSelection = null!;
    private string text = "";
    private string textBeforeEditing = "";
    private int caret, anchor;
    private float scrollOffset;
    private double blinkStart;
    private bool isEditing, isShiftDown, isCommandDown, isAltDown;
    private long lastReadFrame = -1;

    /// <summary>Label that displays the text. Doesn't interpret markup, because players can type anything.</summary>
    public Label Label { get; private set; } = null!;

    /// <summary>Label with the placeholder text, shown while the field is empty.</summary>
    public Label Hint { get; private set; } = null!;

    /// <summary>Maximum number of characters, or 0 for no limit.</summary>
    public int MaxLength { get; set; }

    /// <summary>
    /// Decides whether a character may be inserted. Receives the current text, the insertion index and the typed or pasted character. If
    /// null, all characters are accepted.
    /// </summary>
    public Func<string, int, char, bool>? Accepts { get; set; }

    /// <summary>
    /// Decides whether a text is complete, such as a room code with all its digits. Pasting a complete text replaces all existing text.
    /// Typing that reselects the field (see <see cref="ReselectsOnTyping"/>) also replaces a complete text.
    /// </summary>
    public Func<string, bool>? IsComplete { get; set; }

    /// <summary>
    /// Whether typing reselects the field after the player has clicked elsewhere. Intended for popups with a single text field.
    /// </summary>
    public bool ReselectsOnTyping
    {
        get;
        set
        {
            field = value;
            if (!value && !isEditing) StopTextInput();
        }
    }

    public SKColor CaretColor { get; set; } = SKColors.Black;

    public SKColor SelectionColor { get; set; } = new(60, 140, 255, 110);

    /// <summary>Raised with the new text whenever the player or code changes it.</summary>
    public event Action<string>? TextChanged;

    /// <summary>
    /// Raised when the player presses the confirm button of a gamepad while the field is selected. Gamepads can't type, so a page can
    /// respond in another way, for example by suggesting a name.
    /// </summary>
    public event Action? PadPressed;

    /// <summary>Raised with the current text when the player presses Enter.</summary>
    public event Action<string>? Submitted;

    /// <summary>Raised when some or all of the typed or pasted text is rejected.</summary>
    public event Action? InputRejected;

    /// <summary>Raised with the current text when the field is deselected.</summary>
    public event Action<string>? EditingEnded;

    public string Text
    {
        get => text;
        set
        {
            value ??= "";
            if (value == text) return;
            ChangeText(value, value.Length);
        }
    }

    /// <summary>
    /// Index at which the next character is inserted. The selected text lies between this index and the <see cref="Anchor"/>.
    /// </summary>
    public int Caret => caret;

    /// <summary>Fixed end of the text selection. Equal to <see cref="Caret"/> if no text is selected.</summary>
    public int Anchor => anchor;

    public string SelectedText => text[Start..End];

    /// <summary>Whether the text has changed since the field was selected. If so, Escape restores the previous text.</summary>
    public bool IsChanged => isEditing && text != textBeforeEditing;

    private int Start => Math.Min(caret, anchor);

    private int End => Math.Max(caret, anchor);

    private bool IsCommandHeld => IsHeld(KeyCode.LeftControl, KeyCode.RightControl) || IsHeld(KeyCode.LeftCommand, KeyCode.RightCommand);

    /// <summary>Creates a text field that fills its parent.</summary>
    /// <param name="parent">Rectangle to fill.</param>
    /// <param name="style">Text style. The hint uses a paler version of it.</param>
    /// <param name="hint">Text to show while the field is empty.</param>
    /// <param name="padding">Space to the left and right of the text, in canvas units.</param>
    /// <param name="extraRightPadding">Additional space on the right, for example for a button.</param>
    public static TextField Create(RectTransform parent, TextStyle style, string hint = "", float padding = 20, float extraRightPadding = 0)
    {
        var frame = new SceneObject("TextField", parent);
        frame.Rect.Stretch();
        frame.Add<HitArea>();
        var field = new TextField { CaretColor = style.Color };

        field.area = new SceneObject("Area", frame.Rect).Rect.Stretch(padding, 0, padding + extraRightPadding);
        field.area.Object.Add<Mask>();

        field.caretAndSelection = new SceneObject("Marks", field.area).Add(new Sketch { Drawer = field.DrawCaretAndSelection, State = field.GetDrawingState });
        field.caretAndSelection.Rect.Stretch();

        field.Hint = AddLabel("Hint", style with { Color = style.Color.WithAlpha(160) });
        field.Hint.Text = hint;
        field.Hint.Rect.Stretch(CaretWidth + 5); // leaves room for the caret
        field.Label = AddLabel("Text", style);
        field.area.SizeChanged += field.ScrollToCaret;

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
        SetSelection(0, text.Length);
    }

    /// <summary>Selects the text between two indices.</summary>
    /// <param name="newAnchor">New position of the <see cref="Anchor"/>.</param>
    /// <param name="newCaret">New position of the <see cref="Caret"/>.</param>
    public void SetSelection(int newAnchor, int newCaret)
    {
        anchor = Math.Clamp(newAnchor, 0, text.Length);
        caret = Math.Clamp(newCaret, 0, text.Length);
        ScrollToCaret();
    }

    /// <summary>
    /// Inserts text at the caret, replacing any selected text. Leaves out characters that <see cref="Accepts"/> rejects or that exceed
    /// <see cref="MaxLength"/>. If all characters are rejected, the selected text stays.
    /// </summary>
    public void Insert(string newText)
    {
        string result = text.Remove(Start, End - Start);
        int at = Start;
        string rejected = "";
        var elements = StringInfo.GetTextElementEnumerator(newText);

        while (elements.MoveNext())
        {
            string element = elements.GetTextElement();
            if (element.Any(char.IsControl)) continue;

            // A letter with a separate combining accent may be rejected, although the same letter as a single character is accepted.
            if (!IsAccepted(element)) element = element.Normalize();

            bool hasRoom = MaxLength <= 0 || result.Length + element.Length <= MaxLength;
            if (!hasRoom || !IsAccepted(element))
            {
                rejected += element;
                if (hasRoom) continue;
                break;
            }

            result = result.Insert(at, element);
            at += element.Length;
        }

        bool isAllRejected = at == Start && rejected != "";
        // Rejected spaces in pasted text are dropped silently if some of the text is accepted.
        if (isAllRejected || !string.IsNullOrWhiteSpace(rejected)) InputRejected?.Invoke();
        if (isAllRejected) return;

        if (result != text) ChangeText(result, at);
        else SetSelection(at, at);

        bool IsAccepted(string element) => Accepts is null || element.All(c => Accepts(result, at, c));
    }

    public bool OnUpdateSelected()
    {
        var input = Stage.Input;
        lastReadFrame = Stage.Clock.Frame;
        bool isRead = false;

        foreach (var inputEvent in input.Events)
        {
            isRead |= inputEvent is InputEvent.Text or InputEvent.Key { Down: true, Code: not (KeyCode.Up or KeyCode.Down) };
            if (inputEvent is InputEvent.Text typed) Insert(typed.Value);
            else if (inputEvent is InputEvent.Key key) ProcessKey(key);
            if (!IsSelected) break;
        }

        // Gamepads can't type, so they may always move the selection.
        return isRead || (input.IsUsingKeyboard && !input.IsHeld(KeyCode.Up) && !input.IsHeld(KeyCode.Down));
    }

    /// <summary>
    /// Raises <see cref="PadPressed"/>. Only called for gamepads, because <see cref="OnUpdateSelected"/> handles the Enter key.
    /// </summary>
    public void OnSubmit() => PadPressed?.Invoke();

    public override void OnSelect()
    {
        isEditing = true;
        textBeforeEditing = text;
        isShiftDown = IsHeld(KeyCode.LeftShift, KeyCode.RightShift);
        isCommandDown = IsCommandHeld;
        isAltDown = IsHeld(KeyCode.LeftAlt, KeyCode.RightAlt);
        StartTextInput();
        ScrollToCaret();
    }

    public override void OnDeselect()
    {
        isEditing = false;
        if (!ReselectsOnTyping) StopTextInput();
        anchor = caret;
        EditingEnded?.Invoke(text);
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsPressed) return;

        int at = IndexAt(pointer);
        if (pointer.ClickCount == 1) SetSelection(IsHeld(KeyCode.LeftShift, KeyCode.RightShift) ? anchor : at, at);
        else if (pointer.ClickCount == 2)
            SetSelection(SkipCharacters(IsInWord, at, -1), SkipCharacters(IsInWord, at, 1));
        else SetSelection(0, text.Length);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsPressed) SetSelection(anchor, IndexAt(pointer));
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        if (isEditing) OnDeselect();
        StopTextInput();
    }

    protected internal override void OnFrame()
    {
        var events = EventSystem.Current;
        if (!ReselectsOnTyping || events.Selected?.Get<TextField>() is not null) return;
        if (inputOwner != this) StartTextInput();

        bool isAlreadyRead = lastReadFrame == Stage.Clock.Frame; // the field was still selected earlier in this frame
        if (isAlreadyRead || !Stage.Input.Events.Any(IsTyping) || !Navigation.IsReachable(events, this)) return;

        Select();
        SetSelection(IsComplete?.Invoke(text) == true ? 0 : text.Length, text.Length);
        OnUpdateSelected();
    }

    /// <summary>
    /// Whether an input event types, pastes or deletes text. Spaces don't count, because the space bar may just have pressed a button.
    /// </summary>
    private bool IsTyping(InputEvent inputEvent) =>
        (inputEvent is InputEvent.Text typed && !string.IsNullOrWhiteSpace(typed.Value))
        || (inputEvent is InputEvent.Key { Down: true } key && IsEditingKey(key.Code));

    private bool IsEditingKey(KeyCode key) => key is KeyCode.Backspace or KeyCode.Delete || (key == KeyCode.V && IsCommandHeld);

    /// <summary>Asks the operating system to report typed text. Otherwise, it only reports key presses.</summary>
    private void StartTextInput()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Rect.GetWorldCorners(corners);
        Stage.Platform.StartTextInput(Area.Between(Canvas.ToPixels(corners[0]), Canvas.ToPixels(corners[2])));
        inputOwner = this;
    }

    private void StopTextInput()
    {
        if (inputOwner != this) return;
        Stage.Platform.StopTextInput();
        inputOwner = null;
    }

    /// <summary>
    /// Handles a key event. Tracks the modifier keys event by event, because a whole key combination can arrive within one frame.
    /// </summary>
    private void ProcessKey(InputEvent.Key key)
    {
        switch (key.Code)
        {
            case KeyCode.LeftShift or KeyCode.RightShift:
                isShiftDown = key.Down;
                break;
            case KeyCode.LeftControl or KeyCode.RightControl or KeyCode.LeftCommand or KeyCode.RightCommand:
                isCommandDown = key.Down;
                break;
            case KeyCode.LeftAlt or KeyCode.RightAlt:
                isAltDown = key.Down;
                break;
            default:
                if (key.Down) HandleKeyDown(key.Code, key.Repeated);
                break;
        }
    }

    private void HandleKeyDown(KeyCode key, bool isRepeated)
    {
        // On Windows, players can hold Ctrl+Alt instead of AltGr to type letters such as the Polish "ą".
        bool isShortcut = isCommandDown && !isAltDown;

        switch (key)
        {
            case KeyCode.Enter or KeyCode.KeypadEnter when isRepeated: // still held down from selecting the field
                break;
            case KeyCode.Enter or KeyCode.KeypadEnter:
                EventSystem.Current.Select(null);
                Submitted?.Invoke(text);
                break;
            case KeyCode.Escape:
                Text = textBeforeEditing;
                EventSystem.Current.Select(null);
                break;

            case KeyCode.Left: MoveCaret(Start == End || isShiftDown ? GetNextIndex(-1, isCommandDown) : Start); break;
            case KeyCode.Right: MoveCaret(Start == End || isShiftDown ? GetNextIndex(1, isCommandDown) : End); break;
            case KeyCode.Home: MoveCaret(0); break;
            case KeyCode.End: MoveCaret(text.Length); break;
            case KeyCode.Backspace: Delete(-1, isCommandDown); break;
            case KeyCode.Delete: Delete(1, isCommandDown); break;

            case KeyCode.A when isShortcut: SetSelection(0, text.Length); break;
            case KeyCode.C when isShortcut: Copy(); break;
            case KeyCode.X when isShortcut: Copy(); Insert(""); break;
            case KeyCode.V when isShortcut:
                string copied = Stage.Platform.Clipboard;
                if (IsComplete?.Invoke(copied) == true) SetSelection(0, text.Length);
                Insert(copied);
                break;
        }
    }

    private bool IsHeld(KeyCode left, KeyCode right) => Stage.Input.IsHeld(left) || Stage.Input.IsHeld(right);

    private void MoveCaret(int to) => SetSelection(isShiftDown ? anchor : to, to);

    private void Copy()
    {
        if (Start < End) Stage.Platform.Clipboard = SelectedText;
    }

    /// <summary>Deletes the selected text or, if none is selected, the character or word next to the caret.</summary>
    /// <param name="direction">-1 deletes to the left, 1 to the right.</param>
    /// <param name="wholeWord">Whether to delete a whole word rather than a character.</param>
    private void Delete(int direction, bool wholeWord)
    {
        if (Start == End) anchor = GetNextIndex(direction, wholeWord);
        if (Start < End) ChangeText(text.Remove(Start, End - Start), Start);
    }

    /// <summary>Returns the index that the caret reaches by moving one character or word to the left (-1) or right (1).</summary>
    private int GetNextIndex(int direction, bool wholeWord)
    {
        if (wholeWord) return SkipCharacters(IsInWord, SkipCharacters(static c => !IsInWord(c), caret, direction), direction);
        if (direction > 0) return caret + StringInfo.GetNextTextElementLength(text, caret);

        int last = 0;
        for (int at = 0; at < caret; at += StringInfo.GetNextTextElementLength(text, at)) last = at;
        return last;
    }

    /// <summary>Whether a character is part of a word. Hindi writes most vowels as marks on the preceding letter.</summary>
    private static bool IsInWord(char character) =>
        char.IsLetterOrDigit(character) || char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;

    /// <summary>Skips all adjacent characters of one kind, to the left (-1) or right (1), and returns the caret index after them.</summary>
    private int SkipCharacters(Func<char, bool> isOfKind, int from, int direction)
    {
        int at = from;
        int charOffset = direction < 0 ? -1 : 0;
        while (at + charOffset >= 0 && at + charOffset < text.Length && isOfKind(text[at + charOffset])) at += direction;
        return at;
    }

    private void ChangeText(string newText, int newCaret)
    {
        text = Label.Text = newText;
        Hint.Enabled = newText == "";
        SetSelection(newCaret, newCaret);
        TextChanged?.Invoke(newText);
    }

    private int IndexAt(PointerEvent pointer)
    {
        var at = Canvas.ToLocal(Label.Rect, pointer.Position);
        var own = Label.Rect.Rect;
        return Label.Layout.IndexAt(at.X - own.Left, own.Top - at.Y);
    }

    /// <summary>Scrolls the text so that the caret is visible, and restarts the caret's blink cycle.</summary>
    private void ScrollToCaret()
    {
        if (!IsRunning) return;
        blinkStart = Stage.Clock.UnscaledNow;
        var line = Label.Layout.Lines[0];

        float at = Label.Layout.GetCaret(caret).Left;
        float visibleWidth = MathF.Max(0, area.Width - CaretWidth);
        scrollOffset = line.Width <= visibleWidth ? 0 : Math.Clamp(Math.Clamp(scrollOffset, at - visibleWidth, at), line.X, line.X + line.Width - visibleWidth);
        Label.Rect.AnchoredPosition = new(-scrollOffset, 0);
    }

    /// <summary>Returns a value that changes whenever the caret or the selection has to be redrawn.</summary>
    private object? GetDrawingState() => isEditing ? (Label.Layout, anchor, caret, scrollOffset, IsCaretShown) : null;

    private bool IsCaretShown => (Stage.Clock.UnscaledNow - blinkStart) % BlinkSeconds <= BlinkSeconds / 2;

    private void DrawCaretAndSelection(SKCanvas canvas, Vector2 size)
    {
        if (!isEditing) return;

        using var paint = new SKPaint { Color = SelectionColor };
        SKRect from = Label.Layout.GetCaret(Start), to = Label.Layout.GetCaret(End);
        if (Start < End)
            canvas.DrawRect(new(from.Left - scrollOffset, from.Top, to.Left - scrollOffset, from.Bottom), paint);

        if (!IsCaretShown) return;

        var at = Label.Layout.GetCaret(caret);
        paint.Color = CaretColor;
        canvas.DrawRect(SKRect.Create(at.Left - scrollOffset + 1, at.Top, CaretWidth, at.Height), paint);
    }
}
