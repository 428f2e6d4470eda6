using System.Collections;
using System.Reflection;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Developer;

/// <summary>
/// The developers' console: the key left of 1 slides it down and up again, as does Escape once nothing is typed. What is typed in is a command: the name of an operation of
/// <see cref="TerminalCommands"/>, then what it works on. Tab completes it, Up and Down bring back former ones. Beside it are the options.
/// </summary>
[StepOrder(-1002)]                                          // takes its key before anything else hears of it
public sealed class Terminal : SingleUIScript<Terminal>
{
    /// <summary>Above everything, also the loading page.</summary>
    private const int Order = 110;

    private const float Height = 360, FieldHeight = 52, Room = 12, TextSize = 26, SlideSpeed = 10;

    private static readonly SKColor hintColor = new(255, 128, 0);

    private readonly RectTransform panel;
    private readonly TextField field;
    private readonly LogController log;
    private readonly SortedDictionary<string, Func<List<string>, string?>> commands = new(StringComparer.Ordinal);
    private readonly List<string> arguments = [], history = [""];
    private int historyIndex;
    private SceneObject? formerSelected;
    private Routine? slide;
    private bool hadKeys;

    private Terminal(RectTransform panel, TextField field, LogController log, OptionsPanel options)
    {
        (this.panel, this.field, this.log, Options) = (panel, field, log, options);
        field.Submitted += Submit;
        field.Accepts = (_, _, _) => !Stage.Input.IsHeld(KeyCode.Backquote);
        field.Object.Add(new LineKeys(this));
        panel.Object.Add(new UIOnHardBack { Clicked = Toggle });
    }

    public bool IsOpen { get; private set; }

    public OptionsPanel Options { get; }

    /// <summary>Builds it, closed; it outlives scenes.</summary>
    public static Terminal Create()
    {
        var canvas = Canvas.Create(nameof(Terminal), order: Order);
        canvas.Object.Keep();
        var make = new PaperControls(PaperWorld.Camp);
        var panel = make.Paint(canvas.Rect, "Panel", static (p, s) => p.Fill(p.Ink.WithAlpha(235), Shape.Box(0, 0, s.X, s.Y, 0)), "console");
        panel.IsTarget = true;
        var rect = panel.Rect;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition) = (new(0, 1), new(1, 1), default, new(-OptionsPanel.Width, Height), default);

        var border = make.Paint(rect, "Border", static (p, s) => p.Fill(Style.Gold, Shape.Box(0, 0, s.X, s.Y, 0)), "console border").Rect;
        (border.AnchorMin, border.AnchorMax, border.SizeDelta, border.AnchoredPosition) = (default, new(1, 0), new(-2 * Room, 3), new(0, FieldHeight + 1.5f * Room));
        border.Object.SetActive(false);
        var upper = new SceneObject("Upper", rect).Rect.Stretch(Room, FieldHeight + 2 * Room, Room, Room);
        var lower = new SceneObject("Lower", rect).Rect;
        (lower.AnchorMin, lower.AnchorMax, lower.Pivot, lower.SizeDelta, lower.AnchoredPosition) = (default, new(1, 0), new(0.5f, 0), new(-2 * Room, FieldHeight), new(0, Room));
        var field = make.Field(lower, "help");
        field.Transform.Parent!.Object.Rect.Stretch();
        field.Label.Size = field.Hint.Size = TextSize;
        var log = LogController.Build(make, upper, border);
        var options = OptionsPanel.Build(make, canvas.Rect);
        options.Add(canvas.Object.Add<DebugOptions>());
        SetActive(rect, options, false);
        return canvas.Object.Add(new Terminal(rect, field, log, options));
    }

    /// <summary>Carries out a line as if it had been typed in. Capital letters count as small ones.</summary>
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

    /// <summary>Completes the name of a command as far as it is certain, and prints those that it can become.</summary>
    public void fFindCmd(string text)
    {
        text = text.ToLowerInvariant();
        string[] found = [.. commands.Keys.Where(name => name.StartsWith(text, StringComparison.Ordinal))];
        if (found.Length > 1) Print(string.Concat(found.Select(static name => $"{name}   ")));
        field.Text = found.Length == 0 ? "" : CommonPrefix(found);
        field.Mark(field.Text.Length, field.Text.Length);
    }

    public void ListCommands() => fFindCmd("");

    /// <summary>Shows what was typed in before, or after; beyond the last comes the first.</summary>
    public void NavigateHistory(bool up)
    {
        historyIndex = (historyIndex + (up ? history.Count - 1 : 1)) % history.Count;
        field.Text = history[historyIndex];
        field.Mark(field.Text.Length, field.Text.Length);
    }

    public void Toggle()
    {
        field.Text = "";
        historyIndex = 0;
        slide?.Stop();
        slide = StartRoutine(Slide(!IsOpen));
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

    /// <summary>Popups take the keys when they come; from somebody who types here only he himself does.</summary>
    protected override void OnLateFrame()
    {
        if (IsOpen && hadKeys && !field.IsSelected && !Stage.Input.AnythingPressed) field.Select();
        hadKeys = field.IsSelected;
    }

    /// <summary>What is closed takes neither time nor keys.</summary>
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

    /// <summary>The line is ready for the next one also if this one fails.</summary>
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
        if (open) formerSelected = events.Selected;
        else if (field.IsSelected) events.Select(formerSelected.Alive());
        float start = panel.AnchoredPosition.Y, target = open ? -Height : 0;
        for (float part = 0; part < 1; part += Time.UnscaledDelta * SlideSpeed)
        {
            MoveTo(float.Lerp(start, target, part));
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

    /// <summary>Keys that mean something else here than in other fields.</summary>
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
