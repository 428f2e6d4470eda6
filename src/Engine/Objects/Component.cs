using System.Collections;

namespace Kelthorn.Engine;

/// <summary>
/// A piece of behaviour on a scene object. What holds for all of them:
/// <list type="number">
/// <item>All objects of a scene or template exist with their fields set before the first of them gets <see cref="OnCreated"/>; all created calls come before
/// any <see cref="OnStarted"/>, in the order in which the template was written. An object that is inactive gets them when it is first activated.</item>
/// <item>What was destroyed tests as absent through every reference: ask with <c>IsAlive()</c>.</item>
/// <item>An inactive object gets no frame calls and no fixed steps, and its own routines end for good, without calling back.</item>
/// <item>A routine's first step runs inside the call that starts it. After a wait for the next frame it never runs again in the same frame.</item>
/// <item>Routines belong to a component and end with it.</item>
/// <item>A scene load is carried out at the end of the frame. Objects marked with <see cref="SceneObject.Keep"/> outlive it.</item>
/// <item>Every callback, event handler and routine step runs guarded: an error is logged with the object's path and ends that call only; the frame goes on.</item>
/// <item>Time scale 0 is a game mechanism: scaled waits stand still, real-time waits and the network go on.</item>
/// <item>Static events outlive scenes. Subscribe through <see cref="Listen"/>, so that the subscription ends with the component.</item>
/// </list>
/// </summary>
public abstract class Component : EngineObject
{
    private SceneObject? sceneObject;
    private List<Action>? endings;
    private bool enabled = true;
    private bool created;

    public SceneObject Object => sceneObject ?? throw new InvalidOperationException($"{GetType().Name} is on no object yet: add it to one first.");

    public Transform Transform => Object.Transform;

    public Stage Stage => Object.Stage;

    public string Name => Object.Name;

    /// <summary>Whether it wants calls; it gets them while its object is active too.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (sceneObject is not null && !IsDestroyed) FollowActive();
        }
    }

    /// <summary>Enabled on an active object, and told so.</summary>
    public bool IsRunning { get; private set; }

    internal bool Started { get; set; }

    /// <summary>Within the last <see cref="OnDisabled"/>: it is being destroyed, not only switched off.</summary>
    protected internal bool IsLeaving { get; private set; }

    /// <summary>Grows with each component of a stage: calls of one kind come in this order within an <see cref="StepOrderAttribute">order</see>.</summary>
    internal long CreationNumber { get; private set; }

    internal void Attach(SceneObject to)
    {
        if (sceneObject is not null) throw new InvalidOperationException($"{GetType().Name} is on {sceneObject.Path} already.");
        sceneObject = to;
        CreationNumber = to.Stage.NextAge();
    }

    /// <summary>The object became active or inactive, or the component was switched: tells the component what follows from it.</summary>
    internal void FollowActive()
    {
        if (IsDestroyed) return;
        bool run = enabled && Object.IsActive;
        if (Object.IsActive && !created) { Stage.Awaken(this); return; }
        if (!created || run == IsRunning) return;
        IsRunning = run;
        if (run)
        {
            Stage.Enlist(this);
            Guarded(OnEnabled);
        }
        else
        {
            Stage.Dismiss(this);
            if (!Object.IsActive) StopAllRoutines();
            Guarded(OnDisabled);
        }
    }

    internal void BeCreated()
    {
        if (created || IsDestroyed || !Object.IsActive) return;
        created = true;
        Guarded(OnCreated);
    }

    /// <summary>Removes this component at the end of the frame; the object stays.</summary>
    public void Destroy(float delay = 0) => Stage.DestroyLater(this, delay);

    public void DestroyNow()
    {
        if (IsDestroyed) return;
        IsLeaving = true;
        if (IsRunning)
        {
            IsRunning = false;
            Stage.Dismiss(this);
            Guarded(OnDisabled);
        }
        StopAllRoutines();
        if (created) Guarded(OnDestroyed);
        if (endings is not null)
            foreach (var end in endings) Guarded(end);
        endings = null;
        IsDestroyed = true;
        Stage.Unregister(this);
        Object.Forget(this);
    }

    /// <summary>Subscribes now, and unsubscribes when this component is destroyed.</summary>
    public void Listen(Action subscribe, Action unsubscribe)
    {
        subscribe();
        (endings ??= []).Add(unsubscribe);
    }

    /// <summary>Runs a routine that ends with this component or when its object is switched off. Its first step runs now.</summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        if (IsDestroyed || !Object.IsActive) throw new InvalidOperationException($"{GetType().Name} on {Object.Path} can't start a routine: the object is not active.");
        return Stage.Routines.Start(this, steps);
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => Stage.Routines.StopAll(this);

    /// <summary>Runs a callback so that an error in it is logged with this object's path and goes no further.</summary>
    protected internal void Guarded(Action call)
    {
        try { call(); }
        catch (Exception error) { Log.Exception(error, this); }
    }

    public T? Get<T>() where T : class => Object.Get<T>();

    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }

    /// <summary>Once, before the first frame call or fixed step.</summary>
    protected internal virtual void OnStarted() { }

    /// <summary>Every <see cref="Time.FixedDelta"/> seconds of game time, before the frame calls.</summary>
    protected internal virtual void OnFixedStep() { }

    protected internal virtual void OnFrame() { }

    /// <summary>After all frame calls and routines of the frame, before drawing.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>After a physics step: a solid collider of this object, or of the body that is on it, began to touch another.</summary>
    protected internal virtual void OnContact(Contact contact) { }

    /// <summary>After a physics step: the two began to overlap and at least one is a trigger. At least one of them is on a body.</summary>
    protected internal virtual void OnTriggerEntered(Collider own, Collider other) { }

    /// <summary>They no longer overlap, or the other was switched off or destroyed.</summary>
    protected internal virtual void OnTriggerLeft(Collider own, Collider other) { }

    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>The window lost or got the keyboard.</summary>
    protected internal virtual void OnFocusChanged(bool hasFocus) { }

    /// <summary>The frame loop was interrupted, or goes on again.</summary>
    protected internal virtual void OnPauseChanged(bool paused) { }

    /// <summary>The player has put the window out of sight. Everything goes on meanwhile.</summary>
    protected internal virtual void OnMinimised() { }

    protected internal virtual void OnChildrenChanged() { }
}
