using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>A line of text that the player types. It is typed in while it is selected; Enter submits it, Escape takes back what was typed since.</summary>
public sealed class TextField : Selectable, IDraggable, ISelectionUpdate, ISubmittable
{
    private const double BlinkSeconds = 1.06;
    private const float CaretWidth = 3;

    /// <summary>For whom the keyboard writes text. One that goes must not end that for another one.</summary>
    private static TextField? writer;

    private RectTransform area = null!;
    private Sketch marks = null!;
    private string text = "", before = "";
    private int caret, anchor;
    private float scrolled;
    private double lastTyped;
    private bool isEditing, isShifted, isCommanding;
    private long readFrame = -1;

    /// <summary>Shows the text; always plain, since players write it.</summary>
    public Label Label { get; private set; } = null!;

    /// <summary>Shown while the field is empty.</summary>
    public Label Hint { get; private set; } = null!;

    /// <summary>Most characters it takes; 0 is no limit.</summary>
    public int Limit { get; set; }

    /// <summary>Whether a character may be put into a text at a place; asked for each one that is typed or pasted.</summary>
    public Func<string, int, char, bool>? Accepts { get; set; }

    /// <summary>Tells of a text that it is all that belongs here: it is replaced as a whole, by one that is pasted or by what is typed after a click beside it.</summary>
    public Func<string, bool>? IsWhole { get; set; }

    /// <summary>Who writes on, or deletes, after he has clicked beside it selects it again: for the only field of a popup.</summary>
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

    /// <summary>By typing or by code.</summary>
    public event Action<string>? TextChanged;

    /// <summary>A game pad has pressed it, which can't write.</summary>
    public event Action? Pressed;

    /// <summary>Enter was pressed.</summary>
    public event Action<string>? Submitted;

    /// <summary>Something of what the player has written was not taken.</summary>
    public event Action? Refused;

    /// <summary>The player has left the field.</summary>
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

    /// <summary>Where the next character goes; the selected text lies between it and <see cref="Anchor"/>.</summary>
    public int Caret => caret;

    public int Anchor => anchor;

    public string SelectedText => text[Start..End];

    /// <summary>Escape would take back what was typed since it was selected.</summary>
    public bool IsChanged => isEditing && text != before;

    private int Start => Math.Min(caret, anchor);

    private int End => Math.Max(caret, anchor);

    private bool IsCommandHeld => IsHeld(KeyCode.LeftControl, KeyCode.RightControl) || IsHeld(KeyCode.LeftCommand, KeyCode.RightCommand);

    /// <summary>A text field that fills its parent, with room at the sides.</summary>
    /// <param name="beside">More room on the right, for something else.</param>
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
        field.Hint.Rect.Stretch(CaretWidth + 5);                // behind the caret
        field.Label = AddLabel("Text", style);
        field.area.SizeChanged += field.ShowCaret;
        return frame.Add(field);

        Label AddLabel(string name, TextStyle look)
        {
            var label = new SceneObject(name, field.area).Add(new Label { IsPlain = true, Wraps = false, Style = look with { VerticalAlign = VerticalAlign.Middle } });
            label.Rect.Stretch();
            return label;
        }
    }

    /// <summary>Selects the field and all that is in it.</summary>
    public void StartEditing()
    {
        Select();
        Mark(0, text.Length);
    }

    public void Mark(int from, int to)
    {
        (anchor, caret) = (Math.Clamp(from, 0, text.Length), Math.Clamp(to, 0, text.Length));
        ShowCaret();
    }

    /// <summary>
    /// Writes a text in place of the selected one, as far as it is accepted and there is room. If nothing of it is, the selected one stays. Blanks that a copied text has too
    /// many are left out without a word.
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
            if (!IsAccepted(element)) element = element.Normalize();        // a letter and its dots apart may not be, but the letter with dots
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
        return isRead || (input.HasKeyboard && !input.IsHeld(KeyCode.Up) && !input.IsHeld(KeyCode.Down));   // a game pad writes nothing, and goes on
    }

    public void OnSubmit() => Pressed?.Invoke();             // Enter is read with the other keys

    public override void OnSelect()
    {
        (isEditing, before) = (true, text);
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

    /// <summary>What was typed in a frame in which the field was selected has reached it already.</summary>
    protected internal override void OnFrame()
    {
        var events = EventSystem.Current;
        if (!CatchesTyping || events.Selected?.Get<TextField>() is not null) return;
        if (writer != this) StartWriting();
        if (readFrame == Stage.Clock.Frame || !Stage.Input.Events.Any(IsWriting) || !Navigation.IsReachable(events, this)) return;
        Select();
        Mark(IsWhole?.Invoke(text) == true ? 0 : text.Length, text.Length);
        OnUpdateSelected();
    }

    /// <summary>A space may just have pressed a button.</summary>
    private bool IsWriting(InputEvent happened) =>
        (happened is InputEvent.Text typed && !string.IsNullOrWhiteSpace(typed.Written))
        || (happened is InputEvent.Key { Down: true } key && (key.Code is KeyCode.Backspace or KeyCode.Delete || (key.Code == KeyCode.V && IsCommandHeld)));

    /// <summary>Letters come from the system only while it is told that somebody writes.</summary>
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

    /// <summary>A whole chord can come within one frame, so it counts what was held at that moment.</summary>
    private void Take(InputEvent.Key key)
    {
        if (key.Code is KeyCode.LeftShift or KeyCode.RightShift) isShifted = key.Down;
        else if (key.Code is KeyCode.LeftControl or KeyCode.RightControl or KeyCode.LeftCommand or KeyCode.RightCommand) isCommanding = key.Down;
        else if (key.Down) Press(key.Code, key.Repeated);
    }

    private void Press(KeyCode key, bool isRepeated)
    {
        switch (key)
        {
            case KeyCode.Enter or KeyCode.KeypadEnter when isRepeated:          // it has led here, and is down still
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

    /// <summary>Removes what is selected, or else the next character or word in a direction.</summary>
    private void Delete(int direction, bool word)
    {
        if (Start == End) anchor = Next(direction, word);
        if (Start < End) Change(text.Remove(Start, End - Start), Start);
    }

    private int Next(int direction, bool word)
    {
        if (word) return Pass(char.IsLetterOrDigit, Pass(c => !char.IsLetterOrDigit(c), caret, direction), direction);
        if (direction > 0) return caret + StringInfo.GetNextTextElementLength(text, caret);
        int last = 0;
        for (int at = 0; at < caret; at += StringInfo.GetNextTextElementLength(text, at)) last = at;
        return last;
    }

    /// <summary>Goes over all characters of a kind that follow in a direction.</summary>
    private int Pass(Func<char, bool> isOfKind, int from, int direction)
    {
        int at = from, beside = direction < 0 ? -1 : 0;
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

    /// <summary>Moves the text so far that the caret is seen.</summary>
    private void ShowCaret()
    {
        if (!IsRunning) return;
        lastTyped = Stage.Clock.UnscaledNow;
        var line = Label.Layout.Lines[0];
        float at = Label.Layout.Caret(caret).Left, room = MathF.Max(0, area.Width - CaretWidth);
        scrolled = line.Width <= room ? 0 : Math.Clamp(Math.Clamp(scrolled, at - room, at), line.X, line.X + line.Width - room);
        Label.Rect.AnchoredPosition = new(-scrolled, 0);
    }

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
