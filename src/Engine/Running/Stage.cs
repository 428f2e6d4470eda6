using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// A running world: its scenes, its time, its input. It is driven from outside: <see cref="Advance"/>, draw, <see cref="EndFrame"/>; the program does
/// that sixty times a second, a test as fast as it likes. A frame in order: input, fixed steps (calls of components, then physics), frame calls, tweens,
/// routines, late frame calls, drawing, end-of-frame waits, destroys asked for, scene loads asked for.
/// </summary>
public sealed class Stage : IDisposable
{
    private static Stage? current;

    private readonly List<Component> components = [];
    private readonly List<Component> starting = [];
    private readonly List<(EngineObject What, double Due)> leaving = [];
    private readonly List<FixedStepInterpolation> smoothMotions = [];
    private readonly CallList frameCalls = new(), fixedSteps = new(), lateCalls = new();
    private List<Component>? underConstruction;
    private long lastAge;
    private readonly FrameEffort effort = new();
    private bool frameOpen;

    /// <summary>There is one stage at a time; a new one needs the former to be disposed of.</summary>
    public Stage()
    {
        if (current is not null) throw new InvalidOperationException("There is a stage already: dispose of it first.");
        current = this;
        Routines = new Routines();
        Tweens = new TweenRunner(Clock);
        Scenes = new Scenes(this);
        Renderer = new SceneRenderer(this);
    }

    public static Stage Current => current ?? throw new InvalidOperationException("There is no stage: make one first.");

    public static bool Exists => current is not null;

    public Clock Clock { get; } = new();

    public Screen Screen { get; } = new();

    public Input Input { get; } = new();

    public Scenes Scenes { get; }

    public Physics Physics { get; } = new();

    public SceneRenderer Renderer { get; }

    public Platform Platform { get; init; } = new();

    internal Routines Routines { get; }

    internal TweenRunner Tweens { get; }

    /// <summary>Everything up to drawing.</summary>
    /// <param name="seconds">Time since the last frame.</param>
    /// <param name="events">What the player did since then, in order.</param>
    public void Advance(double seconds, params ReadOnlySpan<InputEvent> events)
    {
        if (frameOpen) EndFrame();
        frameOpen = true;
        Clock.BeginFrame(seconds);
        Input.BeginFrame(events, (float)seconds);
        Physics.FollowBodies();                         // takes what was put elsewhere since the last step for put, not for on its way
        foreach (var motion in smoothMotions) motion.BeginFrame();
        while (Clock.BeginFixedStep())
        {
            StartNewcomers();
            fixedSteps.Run(static c => c.OnFixedStep());
            Physics.Step();
            foreach (var motion in smoothMotions) motion.EndStep();
        }
        foreach (var motion in smoothMotions) motion.Show(Clock.PartOfStep);
        StartNewcomers();
        frameCalls.Run(static c => c.OnFrame());
        Tweens.Run();
        Routines.Run(RoutinePhase.Frame);
        StartNewcomers();
        lateCalls.Run(static c => c.OnLateFrame());
    }

    /// <summary>Draws the current moment; the surface is as large as <see cref="Screen"/> says.</summary>
    /// <param name="surface">Where it comes; one that is made anew for each frame.</param>
    /// <param name="showsLast">The last frame is on it still: only what has changed is drawn.</param>
    /// <returns>What was drawn, in pixels.</returns>
    public SKRectI Draw(SKSurface surface, bool showsLast = false)
    {
        var whole = surface.Canvas.DeviceClipBounds;
        Bands.Draw(surface, Renderer.Draw, effort, changed: showsLast ? () => Renderer.Changed : null);
        return showsLast ? Renderer.Changed : whole;
    }

    /// <summary>What comes after drawing.</summary>
    public void EndFrame()
    {
        frameOpen = false;
        Routines.Run(RoutinePhase.EndOfFrame);
        foreach (var (what, due) in leaving.ToArray())
        {
            if (due > Clock.Now) continue;
            leaving.Remove((what, due));
            Destroy(what);
        }
        Scenes.CarryOut();
    }

    /// <summary>Until the result is disposed of, new objects are built without being told so; then all are told, in the order in which they were made.</summary>
    public IDisposable Build() => new Construction(this);

    /// <summary>The oldest active component of this class or interface in all loaded scenes.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var component in components)
            if (component is T it && component.Object.IsActive) return it;
        return null;
    }

    public IEnumerable<T> FindAll<T>(bool inactiveToo = false) where T : class =>
        components.ToArray().Where(c => c is T && !c.IsDestroyed && (inactiveToo || c.Object.IsActive)).Cast<T>();

    public void TellFocus(bool hasFocus) => TellAll(c => c.OnFocusChanged(hasFocus));

    public void TellPause(bool paused) => TellAll(c => c.OnPauseChanged(paused));

    public void TellMinimised() => TellAll(static c => c.OnMinimised());

    /// <summary>
    /// The frames stood still for so long, as when the machine slept. All hear of a pause and of its end, and <see cref="Time.UnscaledNow"/> moves on
    /// between the two, so that it is as long as it really was; game time doesn't move.
    /// </summary>
    public void NotifyInterruption(double seconds)
    {
        TellPause(true);
        Clock.Skip(seconds);
        TellPause(false);
    }

    /// <summary>Runs a callback so that an error in it is logged and goes no further.</summary>
    public void Guard(Action call, string place)
    {
        try { call(); }
        catch (Exception error) { Log.Exception(error, place); }
    }

    /// <summary>Destroys every object.</summary>
    public void Dispose()
    {
        if (current != this) return;
        Scenes.EmptyAll();
        Physics.Close();
        Platform.Close();
        current = null;
    }

    internal long NextAge() => ++lastAge;

    internal void Register(Component component)
    {
        components.Add(component);
        if (component.Object.IsActive) Awaken(component);
    }

    internal void Unregister(Component component)
    {
        components.Remove(component);
        starting.Remove(component);
    }

    internal void Awaken(Component component)
    {
        if (underConstruction is not null) { underConstruction.Add(component); return; }
        component.BeCreated();
        component.FollowActive();
    }

    internal void Enlist(Component component)
    {
        var kinds = CallKinds.Of(component.GetType());
        if (!component.Started) starting.Add(component);
        if (kinds.Frame) frameCalls.Add(component);
        if (kinds.FixedStep) fixedSteps.Add(component);
        if (kinds.LateFrame) lateCalls.Add(component);
        if (component is FixedStepInterpolation motion) smoothMotions.Add(motion);
        Renderer.Enlist(component);
    }

    internal void Dismiss(Component component)
    {
        var kinds = CallKinds.Of(component.GetType());
        if (!component.Started) starting.Remove(component);
        if (kinds.Frame) frameCalls.Remove(component);
        if (kinds.FixedStep) fixedSteps.Remove(component);
        if (kinds.LateFrame) lateCalls.Remove(component);
        if (component is FixedStepInterpolation motion) smoothMotions.Remove(motion);
        Renderer.Dismiss(component);
    }

    internal void DestroyLater(EngineObject what, float delay)
    {
        if (!what.IsDestroyed) leaving.Add((what, Clock.Now + delay));
    }

    private static void Destroy(EngineObject what)
    {
        if (what is SceneObject sceneObject) sceneObject.DestroyNow();
        else ((Component)what).DestroyNow();
    }

    private void StartNewcomers()
    {
        while (starting.Count > 0)
        {
            var batch = starting.ToArray();
            starting.Clear();
            foreach (var component in batch)
            {
                if (!component.IsRunning || component.Started) continue;
                component.Started = true;
                component.Guarded(component.OnStarted);
            }
        }
    }

    private void TellAll(Action<Component> call)
    {
        foreach (var component in components.ToArray())
            if (component.IsRunning) component.Guarded(() => call(component));
    }

    private sealed class Construction : IDisposable
    {
        private readonly Stage stage;
        private readonly List<Component>? mine;

        public Construction(Stage stage)
        {
            this.stage = stage;
            if (stage.underConstruction is null) stage.underConstruction = mine = [];
        }

        public void Dispose()
        {
            if (mine is null) return;                       // part of a larger construction, which tells all
            stage.underConstruction = null;
            foreach (var component in mine) component.BeCreated();
            foreach (var component in mine) component.FollowActive();
        }
    }
}
