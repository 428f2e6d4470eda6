using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>A stage without a window: time moves only when it is told to. For tests, tools and pictures.</summary>
public class HeadlessStage : IDisposable
{
    protected const double FrameLength = 1 / 60.0;

    /// <summary>Seconds that a key or a button stays down.</summary>
    private const double Touch = 0.05;

    private readonly List<string> errors = [];

    /// <param name="width">Of the picture, in pixels.</param>
    /// <param name="height">Of the picture, in pixels.</param>
    /// <param name="dataFolder">Where the game keeps its files; if there is none, a fresh temporary one.</param>
    public HeadlessStage(int width = 1920, int height = 1080, string? dataFolder = null)
    {
        Stage = new Stage { Platform = dataFolder is null ? new() : new() { DataFolder = dataFolder } };
        Stage.Screen.Resize(width, height);
        Log.Received += Note;
    }

    /// <summary>For a stage that somebody else runs.</summary>
    protected HeadlessStage(Stage stage)
    {
        Stage = stage;
        AllowsFaults = true;
    }

    public Stage Stage { get; }

    /// <summary>Errors that callbacks have raised, each with the path of its object, and names of pictures, templates, pages and texts that lead nowhere.</summary>
    public IReadOnlyList<string> Errors => errors;

    /// <summary>Whether <see cref="Run"/> lets these errors pass; else it throws them at the end of the frame.</summary>
    public bool AllowsFaults { get; set; }

    /// <summary>Puts a component on a new object at the top of the scene.</summary>
    public T Add<T>(T component) where T : Component
    {
        var added = new SceneObject(typeof(T).Name).Add(component);
        ThrowErrors();
        return added;
    }

    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        setUp?.Invoke(component);
        return Add(component);
    }

    /// <summary>Lets so many seconds pass, in frames of a sixtieth.</summary>
    public virtual void Run(double seconds, params ReadOnlySpan<InputEvent> events)
    {
        int frames = (int)Math.Round(seconds / FrameLength);
        Frame(FrameLength, events);
        for (int i = 1; i < frames; i++) Frame(FrameLength);
    }

    public void Frames(int count)
    {
        for (int i = 0; i < count; i++) Frame(FrameLength);
    }

    public virtual void Frame(double seconds = FrameLength, params ReadOnlySpan<InputEvent> events)
    {
        Stage.Advance(seconds, events);
        Stage.EndFrame();
        ThrowErrors();
    }

    /// <summary>Runs until the condition holds; false if it doesn't within so many seconds.</summary>
    public bool RunUntil(Func<bool> condition, double atMost = 30)
    {
        for (double passed = 0; passed < atMost; passed += FrameLength)
        {
            if (condition()) return true;
            Frame();
        }
        return condition();
    }

    /// <summary>Presses a key and lets go of it.</summary>
    /// <param name="after">Seconds that pass then, for what it brings.</param>
    public void Press(KeyCode key, double after = Touch)
    {
        Run(Touch, new InputEvent.Key(key, true));
        Run(after, new InputEvent.Key(key, false));
    }

    /// <summary>Presses a button of the first player's game pad and lets go of it.</summary>
    /// <inheritdoc cref="Press"/>
    public void PressPad(int button, double after = Touch)
    {
        Run(Touch, new InputEvent.PadButton(0, button, true));
        Run(after, new InputEvent.PadButton(0, button, false));
    }

    /// <summary>Clicks with the mouse.</summary>
    /// <param name="at">In pixels, y up.</param>
    /// <inheritdoc cref="Press"/>
    public void Click(Vector2 at, double after = Touch)
    {
        Run(Touch, new InputEvent.PointerMoved(at), new InputEvent.MouseButton(0, true, at));
        Run(after, new InputEvent.MouseButton(0, false, at));
    }

    /// <summary>Clicks into the middle of something, whatever lies on it.</summary>
    /// <inheritdoc cref="Press"/>
    public void Click(RectTransform what, double after = Touch) => Click(Canvas.MiddleOf(what), after);

    /// <summary>Takes what is there with the mouse, carries it on within a third of a second and lets go.</summary>
    /// <inheritdoc cref="Press"/>
    public void Drag(Vector2 from, Vector2 to, double after = Touch)
    {
        Carry(from, to);
        Run(after, new InputEvent.MouseButton(0, false, to), new InputEvent.PointerMoved(to + Vector2.One));       // a hand never stands still
    }

    /// <summary>As <see cref="Drag"/>, but without letting go.</summary>
    public void Carry(Vector2 from, Vector2 to)
    {
        const int steps = 20;
        Run(Touch, new InputEvent.PointerMoved(from), new InputEvent.MouseButton(0, true, from));
        for (int i = 1; i <= steps; i++) Frame(events: new InputEvent.PointerMoved(Vector2.Lerp(from, to, (float)i / steps)));
    }

    public void Dispose()
    {
        Stage.Dispose();
        Log.Received -= Note;
        GC.SuppressFinalize(this);
    }

    private void Note(string text, string stack, LogLevel level)
    {
        if (level is LogLevel.Error or LogLevel.Exception) errors.Add(text + Environment.NewLine + stack);
    }

    private void ThrowErrors()
    {
        if (!AllowsFaults && errors.Count > 0) throw new InvalidOperationException(string.Join(Environment.NewLine, errors));
    }
}
