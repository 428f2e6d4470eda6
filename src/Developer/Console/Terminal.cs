using System.Collections;
using System.Reflection;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Developer;

/// <summary>
/// Developer console, toggled with the backquote key (left of 1). Runs the commands defined in <see cref="TerminalCommands"/>. Tab
/// completes a command, Up and Down browse the history, and Escape closes the console if the text field is empty.
/// </summary>
[StepOrder(-1002)]                                          // handles the toggle key before all other components
public sealed class Terminal : SingleUIScript<Terminal>
{
    /// <summary>Canvas sorting order. The console is drawn in front of everything else, including the loading page.</summary>
    private const int Order = 110;

    private const float Height = 360, FieldHeight = 52, Margin = 12, TextSize = 26;

    /// <summary>Speed at which the console slides in and out, in multiples of its height per second.</summary>
    private const float SlideSpeed = 10;

    private static readonly SKColor hintColor = new(255, 128, 0);

    private readonly RectTransform panel;
    private readonly TextField field;
    private readonly LogController log;
    private readonly SortedDictionary<string, Func<List<string>, string?>> commands = new(StringComparer.Ordinal);
    private readonly List<string> arguments = [], history = [""];
    private int historyIndex;
    private SceneObject? previousSelection;
    private Routine? slideRoutine;

    /// <summary>Whether the text field had the keyboard focus at the end of the previous frame.</summary>
    private bool hadFocus;

    private Terminal(RectTransform panel, TextField field, LogController log, OptionsPanel options)
    {
        (this.panel, this.field, this.log, Options) = (panel, field, log, options);
        field.Submitted += Submit;
        field.Accepts = (_, _, _) => !Stage.Input.IsHeld(KeyCode.Backquote); // ignore the key that opens the console
        field.Object.Add(new LineKeys(this));
        panel.Object.Add(new UIOnHardBack { Clicked = Toggle });
    }

    public bool IsOpen { get; private set; }

    public OptionsPanel Options { get; }

    /// <summary>Creates a closed console that persists across scenes.</summary>
    public static Terminal Create()
    {
        var canvas = Canvas.Create(nameof(Terminal), order: Order);
        canvas.Object.MakePersistent();
        var make = new PaperControls(PaperWorld.Camp);

        var panel = make.Paint(canvas.Rect, "Panel", static (p, s) => p.Fill(p.Ink.WithAlpha(235), Shape.Box(0, 0, s.X, s.Y, 0)), "console");
        panel.IsPointerTarget = true;
        var rect = panel.Rect;
        rect.AnchorMin = new(0, 1);
        rect.AnchorMax = new(1, 1);
        rect.Pivot = default;
        rect.SizeDelta = new(-OptionsPanel.Width, Height);
        rect.AnchoredPosition = default;

        var border = make.Paint(rect, "Border", static (p, s) => p.Fill(Style.Gold, Shape.Box(0, 0, s.X, s.Y, 0)), "console border").Rect;
        border.AnchorMin = default;
        border.AnchorMax = new(1, 0);
        border.SizeDelta = new(-2 * Margin, 3);
        border.AnchoredPosition = new(0, FieldHeight + 1.5f * Margin);
        border.Object.SetActive(false);
        var upper = new SceneObject("Upper", rect).Rect.Stretch(Margin, FieldHeight + 2 * Margin, Margin, Margin);
        var lower = new SceneObject("Lower", rect).Rect;
        lower.AnchorMin = default;
        lower.AnchorMax = new(1, 0);
        lower.Pivot = new(0.5f, 0);
        lower.SizeDelta = new(-2 * Margin, FieldHeight);
        lower.AnchoredPosition = new(0, Margin);
        var field = make.Field(lower, "help");
        field.Transform.Parent!.Object.Rect.Stretch();
        field.Label.FontSize = field.Hint.FontSize = TextSize;

        var log = LogController.Build(make, upper, border);
        var options = OptionsPanel.Build(make, canvas.Rect);
        options.Add(canvas.Object.Add<DebugOptions>());
        SetActive(rect, options, false);
        return canvas.Object.Add(new Terminal(rect, field, log, options));
    }

    /// <summary>Runs a command line as if it had been typed into the console. Converts it to lower case first.</summary>
    public void Execute(string line)
    {
        line = line.ToLowerInvariant();
        if (string.IsNullOrWhiteSpace(line)) return;
        arguments.Clear();
        arguments.AddRange(line.Split(' '));
        string name = arguments[0];
        arguments.RemoveAt(0);

        if (!commands.TryGetValue(name, out var command)) Print($"unknown: {name}", hintColor);
        else if (command(arguments) is { } hint) Print($"cmd options: {name} {hint}", hintColor);
        else Print(line);

        history.Add(line);
        historyIndex = 0;
    }

    /// <summary>
    /// Completes a command name in the text field. If several commands match, prints them and completes only their common beginning. If
    /// none matches, clears the field.
    /// </summary>
    /// <param name="prefix">Beginning of the command name.</param>
    public void fFindCmd(string prefix)
    {
        prefix = prefix.ToLowerInvariant();
        string[] matches = [.. commands.Keys.Where(name => name.StartsWith(prefix, StringComparison.Ordinal))];
        if (matches.Length > 1) Print(string.Concat(matches.Select(static name => $"{name}   ")));
        field.Text = matches.Length == 0 ? "" : CommonPrefix(matches);
        field.SetSelection(field.Text.Length, field.Text.Length);
    }

    public void ListCommands() => fFindCmd("");

    /// <summary>Shows the previous or next command from the history in the text field, wrapping around at both ends.</summary>
    /// <param name="up">True for the previous command, false for the next one.</param>
    public void NavigateHistory(bool up)
    {
        historyIndex = (historyIndex + (up ? history.Count - 1 : 1)) % history.Count;
        field.Text = history[historyIndex];
        field.SetSelection(field.Text.Length, field.Text.Length);
    }

    public void Toggle()
    {
        field.Text = "";
        historyIndex = 0;
        slideRoutine?.Stop();
        slideRoutine = StartRoutine(Slide(!IsOpen));
    }

    public void Print(string text, SKColor? color = null) => log.AddLine(text, color ?? SKColors.White);

    public void ClearLog() => log.Clear();

    protected override void Construct()
    {
        var all = new TerminalCommands(this);
        foreach (var method in typeof(TerminalCommands).GetMethods(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            commands[method.Name] = method.CreateDelegate<Func<List<string>, string?>>(all);
    }

    protected override void Dispose() { }

    protected override void OnFrame()
    {
        if (Stage.Input.WentDown(KeyCode.Backquote)) Toggle();
    }

    /// <summary>Refocuses the text field if it has lost the keyboard focus without any player input, for example to a new popup.</summary>
    protected override void OnLateFrame()
    {
        if (IsOpen && hadFocus && !field.IsSelected && !Stage.Input.AnythingPressed) field.Select();
        hadFocus = field.IsSelected;
    }

    /// <summary>Shows or hides the console and the options panel. While hidden, they aren't updated and receive no input.</summary>
    private static void SetActive(RectTransform panel, OptionsPanel options, bool on)
    {
        panel.Object.SetActive(on);
        options.Object.SetActive(on);
    }

    private static string CommonPrefix(string[] names)
    {
        int length = 0;
        while (length < names[0].Length && names.All(name => name.Length > length && name[length] == names[0][length])) length++;
        return names[0][..length];
    }

    /// <summary>
    /// Runs the submitted command line. Clears and refocuses the text field first, in case the command throws an exception.
    /// </summary>
    private void Submit(string line)
    {
        if (!IsOpen) return;
        field.Text = "";
        field.Select();
        Execute(line);
    }

    private IEnumerator Slide(bool open)
    {
        IsOpen = open;
        SetActive(panel, Options, true);
        var events = EventSystem.Current;

        if (open) previousSelection = events.Selected;
        else if (field.IsSelected) events.Select(previousSelection.Alive());

        float start = panel.AnchoredPosition.Y;
        float target = open ? -Height : 0;
        for (float progress = 0; progress < 1; progress += Time.UnscaledDelta * SlideSpeed)
        {
            MoveTo(float.Lerp(start, target, progress));
            yield return null;
        }
        MoveTo(target);

        if (open) field.Select();
        else SetActive(panel, Options, false);

        void MoveTo(float y)
        {
            panel.AnchoredPosition = new(0, y);
            Options.Slide(-y / Height);
        }
    }

    /// <summary>Handles command completion (Tab) and the history (Up and Down) in the console's text field.</summary>
    private sealed class LineKeys(Terminal terminal) : Component, ISelectionUpdate
    {
        public bool OnUpdateSelected()
        {
            var input = Stage.Input;
            if (input.WentDown(KeyCode.Tab)) terminal.fFindCmd(terminal.field.Text);
            if (input.WentDown(KeyCode.Up)) terminal.NavigateHistory(up: true);
            if (input.WentDown(KeyCode.Down)) terminal.NavigateHistory(up: false);
            return true;
        }
    }
}
