using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Runs a stage without a window, for tests, tools and screenshots. Time only advances inside methods such as <see cref="Run"/>.
/// </summary>
public class HeadlessStage : IDisposable
{
    /// <summary>Default length of a frame, in seconds.</summary>
    protected const double FrameLength = 1 / 60.0;

    /// <summary>How long a simulated key or button press lasts, in seconds.</summary>
    private const double PressDuration = 0.05;

    private readonly List<string> errors = [];

    /// <summary>Creates a stage with a virtual screen.</summary>
    /// <param name="width">Width of the screen, in pixels.</param>
    /// <param name="height">Height of the screen, in pixels.</param>
    /// <param name="dataFolder">Folder for the game's files, or null for a temporary folder.</param>
    public HeadlessStage(int width = 1920, int height = 1080, string? dataFolder = null)
    {
        Stage = new Stage { Platform = dataFolder is null ? new() : new() { DataFolder = dataFolder } };
        Stage.Screen.Resize(width, height);
        Log.Received += RecordError;
    }

    /// <summary>
    /// Wraps an existing stage that other code runs, for example in a window. Its errors are neither recorded nor thrown.
    /// </summary>
    protected HeadlessStage(Stage stage)
    {
        Stage = stage;
        AllowsErrors = true;
    }

    public Stage Stage { get; }

    /// <summary>Errors and exceptions from the engine's log, including those about missing sprites and templates.</summary>
    public IReadOnlyList<string> Errors => errors;

    /// <summary>
    /// Whether to continue after an error. If false, the current frame ends with an exception that lists all <see cref="Errors"/>.
    /// </summary>
    public bool AllowsErrors { get; set; }

    /// <summary>Adds a component to a new top-level object.</summary>
    public T Add<T>(T component) where T : Component
    {
        var added = new SceneObject(typeof(T).Name).Add(component);
        ThrowErrors();
        return added;
    }

    /// <summary>Creates a component and adds it to a new top-level object.</summary>
    /// <param name="setUp">Sets the component's properties before any of its callbacks run.</param>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        setUp?.Invoke(component);
        return Add(component);
    }

    /// <summary>Runs the stage for the given time, at 60 frames per second.</summary>
    /// <param name="seconds">Time in seconds. At least one frame runs.</param>
    /// <param name="events">Input for the first frame.</param>
    public virtual void Run(double seconds, params ReadOnlySpan<InputEvent> events)
    {
        int frames = (int)Math.Round(seconds / FrameLength);
        Frame(FrameLength, events);
        for (int i = 1; i < frames; i++) Frame(FrameLength);
    }

    /// <summary>Runs the given number of frames, each a sixtieth of a second long.</summary>
    public void Frames(int count)
    {
        for (int i = 0; i < count; i++) Frame(FrameLength);
    }

    /// <summary>Runs a single frame.</summary>
    /// <param name="seconds">Length of the frame, in seconds.</param>
    /// <param name="events">Input for the frame.</param>
    public virtual void Frame(double seconds = FrameLength, params ReadOnlySpan<InputEvent> events)
    {
        Stage.Advance(seconds, events);
        Stage.EndFrame();
        ThrowErrors();
    }

    /// <summary>Runs the stage until a condition is true. Returns false if the timeout expires first.</summary>
    /// <param name="condition">Checked before every frame.</param>
    /// <param name="timeout">Maximum time to run, in seconds.</param>
    public bool RunUntil(Func<bool> condition, double timeout = 30)
    {
        for (double passed = 0; passed < timeout; passed += FrameLength)
        {
            if (condition()) return true;
            Frame();
        }
        return condition();
    }

    /// <summary>Presses and releases a key, then runs the stage for a moment to let the game respond.</summary>
    public void Press(KeyCode key, double secondsAfterwards = PressDuration)
    {
        Run(PressDuration, new InputEvent.Key(key, true));
        Run(secondsAfterwards, new InputEvent.Key(key, false));
    }

    /// <summary>
    /// Presses and releases a button on the first player's gamepad, then runs the stage for a moment to let the game respond.
    /// </summary>
    public void PressPad(int button, double secondsAfterwards = PressDuration)
    {
        Run(PressDuration, new InputEvent.PadButton(0, button, true));
        Run(secondsAfterwards, new InputEvent.PadButton(0, button, false));
    }

    /// <summary>Clicks at a position on the screen, in pixels from the bottom left corner, then runs the stage for a moment.</summary>
    public void Click(Vector2 position, double secondsAfterwards = PressDuration)
    {
        Run(PressDuration, new InputEvent.PointerMoved(position), new InputEvent.MouseButton(0, true, position));
        Run(secondsAfterwards, new InputEvent.MouseButton(0, false, position));
    }

    /// <summary>Clicks the centre of a UI element. If another element covers that point, it receives the click instead.</summary>
    public void Click(RectTransform element, double secondsAfterwards = PressDuration) => Click(Canvas.CenterOf(element), secondsAfterwards);

    /// <summary>
    /// Drags the mouse from one position to another, then releases the button. Positions are in pixels from the bottom left corner.
    /// </summary>
    public void Drag(Vector2 from, Vector2 to, double secondsAfterwards = PressDuration)
    {
        DragAndHold(from, to);
        // A real hand never keeps the mouse perfectly still.
        var afterRelease = new InputEvent.PointerMoved(to + Vector2.One);
        Run(secondsAfterwards, new InputEvent.MouseButton(0, false, to), afterRelease);
    }

    /// <summary>
    /// Drags the mouse from one position to another without releasing the button. Positions are in pixels from the bottom left corner.
    /// </summary>
    public void DragAndHold(Vector2 from, Vector2 to)
    {
        const int steps = 20;
        Run(PressDuration, new InputEvent.PointerMoved(from), new InputEvent.MouseButton(0, true, from));
        for (int i = 1; i <= steps; i++) Frame(events: new InputEvent.PointerMoved(Vector2.Lerp(from, to, (float)i / steps)));
    }

    public void Dispose()
    {
        Stage.Dispose();
        Log.Received -= RecordError;
        GC.SuppressFinalize(this);
    }

    private void RecordError(string text, string stack, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) errors.Add(text + Environment.NewLine + stack);
    }

    private void ThrowErrors()
    {
        if (!AllowsErrors && errors.Count > 0)
            throw new InvalidOperationException(string.Join(Environment.NewLine, errors));
    }
}
