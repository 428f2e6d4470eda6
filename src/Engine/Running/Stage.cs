using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>
/// The root of a running game. Owns its scenes, clock, input, physics and renderer. Call <see cref="Advance"/>, <see cref="Draw"/> and
/// <see cref="EndFrame"/> every frame.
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
    private readonly List<Component> unstartedComponents = [];

    /// <summary>Objects and components waiting to be destroyed, each with the game time at which this is due.</summary>
    private readonly List<(EngineObject What, double Due)> pendingDestructions = [];
    private readonly List<FixedStepInterpolation> interpolations = [];
    private readonly CallList frameCalls = new(), fixedStepCalls = new(), lateFrameCalls = new();

    /// <summary>
    /// New components whose <see cref="Component.OnCreated"/> and <see cref="Component.OnEnabled"/> callbacks are delayed by
    /// <see cref="DelayCallbacks"/>. Null while callbacks aren't delayed.
    /// </summary>
    private List<Component>? delayedComponents;
    private long lastCreationNumber;
    private readonly FrameEffort effort = new();

    /// <summary>Whether a frame has begun but <see cref="EndFrame"/> hasn't been called yet.</summary>
    private bool isFrameOpen;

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

    /// <summary>
    /// Runs everything in a frame that comes before drawing. Ends the previous frame if <see cref="EndFrame"/> wasn't called.
    /// </summary>
    /// <param name="seconds">Real time since the previous frame, in seconds.</param>
    /// <param name="events">The player's input since the previous frame, in order.</param>
    public void Advance(double seconds, params ReadOnlySpan<InputEvent> events)
    {
        if (isFrameOpen) EndFrame();
        isFrameOpen = true;
        Clock.BeginFrame(seconds);
        Input.BeginFrame(events, (float)seconds);

        // Move the physics bodies to positions set since the last step. This must happen first, or such a change would count as motion.
        Physics.SyncBodies();
        foreach (var motion in interpolations) motion.RestoreExactPose();
        while (Clock.BeginFixedStep())
        {
            StartNewComponents();
            fixedStepCalls.Run(static c => c.OnFixedStep());
            Physics.Step();
            foreach (var motion in interpolations) motion.EndStep();
        }
        foreach (var motion in interpolations) motion.Interpolate(Clock.StepProgress);

        StartNewComponents();
        frameCalls.Run(static c => c.OnFrame());
        Tweens.Run();
        Routines.Run(RoutinePhase.Frame);

        StartNewComponents();
        lateFrameCalls.Run(static c => c.OnLateFrame());
    }

    /// <summary>Draws the current frame and returns the redrawn area, in pixels.</summary>
    /// <param name="surface">Surface to draw on. Must be as large as <see cref="Screen"/>.</param>
    /// <param name="keepsLastFrame">
    /// Whether the surface still contains the previous frame. If so, only the areas that have changed are redrawn.
    /// </param>
    public SKRectI Draw(SKSurface surface, bool keepsLastFrame = false)
    {
        var whole = surface.Canvas.DeviceClipBounds;
        BandRenderer.Draw(surface, Renderer.Draw, effort, getChangedArea: keepsLastFrame ? () => Renderer.ChangedArea : null);
        return keepsLastFrame ? Renderer.ChangedArea : whole;
    }

    /// <summary>
    /// Ends the current frame after it has been drawn. Resumes routines that were waiting for the end of the frame, then carries out
    /// requested destructions and scene changes.
    /// </summary>
    public void EndFrame()
    {
        isFrameOpen = false;
        Routines.Run(RoutinePhase.EndOfFrame);
        foreach (var (target, due) in pendingDestructions.ToArray())
        {
            if (due > Clock.Now) continue;
            pendingDestructions.Remove((target, due));
            Destroy(target);
        }
        Scenes.RunPendingLoads();
    }

    /// <summary>
    /// Delays <see cref="Component.OnCreated"/> and <see cref="Component.OnEnabled"/> of new components until the returned object is
    /// disposed. Use this to create a group of objects that look for each other in these callbacks. The callbacks run in the order in which
    /// the components were added, with every OnCreated before the first OnEnabled.
    /// </summary>
    public IDisposable DelayCallbacks() => new CallbackDelay(this);

    /// <summary>Returns the oldest component of type <typeparamref name="T"/> on an active object, or null if there is none.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T it && component.Object.IsActive) return it;
        }
        return null;
    }

    public IEnumerable<T> FindAll<T>(bool includeInactive = false) where T : class =>
        components.ToArray().Where(c => c is T && !c.IsDestroyed && (includeInactive || c.Object.IsActive)).Cast<T>();

    public void NotifyFocusChanged(bool hasFocus) => NotifyAll(c => c.OnFocusChanged(hasFocus));

    public void NotifyPauseChanged(bool paused) => NotifyAll(c => c.OnPauseChanged(paused));

    public void NotifyMinimised() => NotifyAll(static c => c.OnMinimised());

    /// <summary>
    /// Tells all components that the game was suspended, for example while the computer was asleep. Calls
    /// <see cref="Component.OnPauseChanged"/> with true and then with false. Real time advances in between, but game time doesn't.
    /// </summary>
    /// <param name="seconds">Length of the interruption, in seconds.</param>
    public void NotifyInterruption(double seconds)
    {
        NotifyPauseChanged(true);
        Clock.SkipRealTime(seconds);
        NotifyPauseChanged(false);
    }

    /// <summary>Runs a callback and logs any exception instead of passing it on to the caller.</summary>
    /// <param name="callback">Callback to run.</param>
    /// <param name="place">Description of the callback for the log, such as "scene Menu".</param>
    public void RunGuarded(Action callback, string place)
    {
        try { callback(); }
        catch (Exception error) { Log.Exception(error, place); }
    }

    /// <summary>Destroys all objects. Afterwards, a new stage can be created.</summary>
    public void Dispose()
    {
        if (current != this) return;
        Scenes.DestroyAllObjects();
        Physics.Close();
        Platform.Close();
        current = null;
    }

    internal long GetNextCreationNumber() => ++lastCreationNumber;

    internal void Register(Component component)
    {
        components.Add(component);
        if (component.Object.IsActive) StartOrDelay(component);
    }

    internal void Unregister(Component component)
    {
        components.Remove(component);
        unstartedComponents.Remove(component);
    }

    /// <summary>
    /// Runs a component's <see cref="Component.OnCreated"/> and <see cref="Component.OnEnabled"/> callbacks, unless
    /// <see cref="DelayCallbacks"/> delays them.
    /// </summary>
    internal void StartOrDelay(Component component)
    {
        if (delayedComponents is not null)
        {
            delayedComponents.Add(component);
            return;
        }
        component.NotifyCreated();
        component.UpdateIsRunning();
    }

    /// <summary>Starts updating and drawing a newly enabled component.</summary>
    internal void StartUpdating(Component component)
    {
        var callbacks = UpdateCallbacks.Of(component.GetType());
        if (!component.HasStarted) unstartedComponents.Add(component);
        if (callbacks.Frame) frameCalls.Add(component);
        if (callbacks.FixedStep) fixedStepCalls.Add(component);
        if (callbacks.LateFrame) lateFrameCalls.Add(component);
        if (component is FixedStepInterpolation motion) interpolations.Add(motion);
        Renderer.Register(component);
    }

    /// <summary>Stops updating and drawing a newly disabled component.</summary>
    internal void StopUpdating(Component component)
    {
        var callbacks = UpdateCallbacks.Of(component.GetType());
        if (!component.HasStarted) unstartedComponents.Remove(component);
        if (callbacks.Frame) frameCalls.Remove(component);
        if (callbacks.FixedStep) fixedStepCalls.Remove(component);
        if (callbacks.LateFrame) lateFrameCalls.Remove(component);
        if (component is FixedStepInterpolation motion) interpolations.Remove(motion);
        Renderer.Unregister(component);
    }

    internal void DestroyLater(EngineObject target, float delay)
    {
        if (!target.IsDestroyed) pendingDestructions.Add((target, Clock.Now + delay));
    }

    private static void Destroy(EngineObject target)
    {
        if (target is SceneObject sceneObject) sceneObject.DestroyNow();
        else ((Component)target).DestroyNow();
    }

    /// <summary>Calls <see cref="Component.OnStarted"/> on all new components, including any that are created in the process.</summary>
    private void StartNewComponents()
    {
        while (unstartedComponents.Count > 0)
        {
            var batch = unstartedComponents.ToArray();
            unstartedComponents.Clear();
            foreach (var component in batch)
            {
                if (!component.IsRunning || component.HasStarted) continue;
                component.HasStarted = true;
                component.RunGuarded(component.OnStarted);
            }
        }
    }

    private void NotifyAll(Action<Component> callback)
    {
        foreach (var component in components.ToArray())
        {
            if (component.IsRunning) component.RunGuarded(() => callback(component));
        }
    }

    /// <summary>
    /// Runs the delayed callbacks when disposed. If <see cref="DelayCallbacks"/> calls are nested, only the outermost one does so.
    /// </summary>
    private sealed class CallbackDelay : IDisposable
    {
        private readonly Stage stage;
        private readonly List<Component>? delayedComponents;

        public CallbackDelay(Stage stage)
        {
            this.stage = stage;
            if (stage.delayedComponents is null) stage.delayedComponents = delayedComponents = [];
        }

        public void Dispose()
        {
            if (delayedComponents is null) return;
            stage.delayedComponents = null;
            foreach (var component in delayedComponents) component.NotifyCreated();
            foreach (var component in delayedComponents) component.UpdateIsRunning();
        }
    }
}
