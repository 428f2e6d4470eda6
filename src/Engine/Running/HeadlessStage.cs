namespace Kelthorn.Engine;

/// <summary>A stage without a window: time moves only when it is told to. For tests, tools and pictures.</summary>
public class HeadlessStage : IDisposable
{
    protected const double FrameLength = 1 / 60.0;
    private readonly List<string> faults = [];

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

    /// <summary>Errors that callbacks have raised, each with the path of its object.</summary>
    public IReadOnlyList<string> Faults => faults;

    /// <summary>Whether <see cref="Run"/> lets errors in callbacks pass; else it throws them at the end of the frame.</summary>
    public bool AllowsFaults { get; set; }

    /// <summary>Puts a component on a new object at the top of the scene.</summary>
    public T Add<T>(T component) where T : Component
    {
        var added = new SceneObject(typeof(T).Name).Add(component);
        ThrowFaults();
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
        ThrowFaults();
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

    public void Dispose()
    {
        Stage.Dispose();
        Log.Received -= Note;
        GC.SuppressFinalize(this);
    }

    private void Note(string text, string stack, LogLevel level)
    {
        if (level == LogLevel.Exception) faults.Add(text + Environment.NewLine + stack);
    }

    private void ThrowFaults()
    {
        if (!AllowsFaults && faults.Count > 0) throw new InvalidOperationException(string.Join(Environment.NewLine, faults));
    }
}
