using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// The root of a running game, with its scenes, time, input, physics and rendering. For each frame, the host calls <see cref="Advance"/>,
/// <see cref="Draw"/> and <see cref="EndFrame"/>.
/// </summary>
/// <remarks>
/// The order within a frame is: input, fixed steps (component callbacks, then physics), frame callbacks, tweens, routines, late frame
/// callbacks, drawing, routines that wait for the end of the frame, requested destructions, requested scene changes.
/// </remarks>
public sealed class Stage : IDisposable
{
    private static Stage? current;

    private readonly List<Component> components = [];

    /// <summary>Enabled components whose <see cref="Component.OnStarted"/> callback hasn't run yet.</summary>
    private readonly List<Component> starting = [];

    /// <summary>Objects and components that will be destroyed, and the game time at which this is due.</summary>
    private readonly List<(EngineObject What, double Due)> leaving = [];
    private readonly List<FixedStepInterpolation> smoothMotions = [];
    private readonly CallList frameCalls = new(), fixedSteps = new(), lateCalls = new();
    /// <summary>
    /// New components whose first callbacks are delayed by <see cref="Build"/>. Null if callbacks aren't delayed at the moment.
    /// </summary>
    private List<Component>? underConstruction;
    private long lastAge;
    private readonly FrameEffort effort = new();

    /// <summary>Whether a frame has begun and <see cref="EndFrame"/> hasn't been called for it yet.</summary>
    private bool frameOpen;

    /// <summary>Creates a stage. Only one can exist at a time, so dispose of the previous one first.</summary>
    public Stage()
    {
        if (current is not null) throw new InvalidOperationException("A stage already exists. Dispose of it first.");
        current = this;
        Routines = new Routines();
        Tweens = new TweenRunner(Clock);
        Scenes = new Scenes(this);
        Renderer = new SceneRenderer(this);
    }

    public static Stage Current => current ?? throw new InvalidOperationException("There is no stage. Create one first.");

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

    /// <summary>Runs the first part of a frame, up to drawing. Ends the previous frame if necessary.</summary>
    /// <param name="seconds">Real time since the previous frame, in seconds.</param>
    /// <param name="events">The player's input since the previous frame, in order.</param>
    public void Advance(double seconds, params ReadOnlySpan<InputEvent> events)
    {
        if (frameOpen) EndFrame();
        frameOpen = true;
        Clock.BeginFrame(seconds);
        Input.BeginFrame(events, (float)seconds);

        // Bodies take over positions that were set since the last step. This must happen first, or such a change would count as motion.
        Physics.FollowBodies();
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

    /// <summary>Draws the current frame and returns the area that was redrawn, in pixels.</summary>
    /// <param name="surface">Surface to draw on. It must be as large as <see cref="Screen"/>.</param>
    /// <param name="showsLast">Whether the surface still contains the previous frame. Then only the changes are drawn.</param>
    public SKRectI Draw(SKSurface surface, bool showsLast = false)
    {
        var whole = surface.Canvas.DeviceClipBounds;
        Bands.Draw(surface, Renderer.Draw, effort, changed: showsLast ? () => Renderer.Changed : null);
        return showsLast ? Renderer.Changed : whole;
    }

    /// <summary>
    /// Ends a frame after drawing. Continues routines that wait for this, then carries out requested destructions and scene changes.
    /// </summary>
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

    /// <summary>
    /// Delays the first callbacks of new components until the returned object is disposed. This lets a group of objects find each other in
    /// their callbacks, which run in the order in which the components were added.
    /// </summary>
    public IDisposable Build() => new Construction(this);

    /// <summary>Returns the oldest component of a class or interface on an active object, or null if there is none.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T it && component.Object.IsActive) return it;
        }
        return null;
    }

    public IEnumerable<T> FindAll<T>(bool inactiveToo = false) where T : class =>
        components.ToArray().Where(c => c is T && !c.IsDestroyed && (inactiveToo || c.Object.IsActive)).Cast<T>();

    public void TellFocus(bool hasFocus) => TellAll(c => c.OnFocusChanged(hasFocus));

    public void TellPause(bool paused) => TellAll(c => c.OnPauseChanged(paused));

    public void TellMinimised() => TellAll(static c => c.OnMinimised());

    /// <summary>
    /// Tells all components that no frames ran for a while, for example because the computer was asleep. Real time advances between the
    /// start and the end of the reported pause. Game time doesn't change.
    /// </summary>
    /// <param name="seconds">Length of the interruption, in seconds.</param>
    public void NotifyInterruption(double seconds)
    {
        TellPause(true);
        Clock.Skip(seconds);
        TellPause(false);
    }

    /// <summary>Runs a callback. If it throws an exception, this is logged and doesn't reach the caller.</summary>
    /// <param name="call">The callback.</param>
    /// <param name="place">Description of the callback for the log, such as "scene Menu".</param>
    public void Guard(Action call, string place)
    {
        try { call(); }
        catch (Exception error) { Log.Exception(error, place); }
    }

    /// <summary>Destroys all objects. Afterwards, a new stage can be created.</summary>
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

    /// <summary>Runs the first callbacks of a component, unless <see cref="Build"/> delays them.</summary>
    internal void Awaken(Component component)
    {
        if (underConstruction is not null)
        {
            underConstruction.Add(component);
            return;
        }
        component.BeCreated();
        component.FollowActive();
    }

    /// <summary>Starts the frame callbacks and the drawing of a component that was enabled.</summary>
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

    /// <summary>Stops the frame callbacks and the drawing of a component that was disabled.</summary>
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

    /// <summary>Calls <see cref="Component.OnStarted"/> on all new components, including those that are created in the process.</summary>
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
        {
            if (component.IsRunning) component.Guarded(() => call(component));
        }
    }

    /// <summary>
    /// Runs the delayed callbacks when it is disposed. If several of these objects are nested, only the outermost does so.
    /// </summary>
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
            if (mine is null) return;
            stage.underConstruction = null;
            foreach (var component in mine) component.BeCreated();
            foreach (var component in mine) component.FollowActive();
        }
    }
}
