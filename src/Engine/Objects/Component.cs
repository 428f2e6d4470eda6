using System.Collections;

namespace Kelthorn.Engine;

/// <summary>Base class for behaviour that is attached to a <see cref="SceneObject"/>.</summary>
/// <remarks>
/// These rules apply to all components:
/// <list type="number">
/// <item>When a scene or template is loaded, all its objects exist, with their fields set, before the first <see cref="OnCreated"/> call.
/// All these calls are made before the first <see cref="OnStarted"/>, and both follow the order in which the components were added. An
/// inactive object receives both when it is first activated.</item>
/// <item>References to a destroyed object don't become null. Check them with <c>IsAlive()</c>.</item>
/// <item>The components of an inactive object receive no <see cref="OnFrame"/> or <see cref="OnFixedStep"/> calls. Deactivating an object
/// also stops the routines (coroutines) of its enabled components for good.</item>
/// <item>A routine starts immediately and runs up to its first wait. <c>yield return null</c> always waits for the next frame, even if the
/// routines of the current frame haven't run yet.</item>
/// <item>A routine belongs to a component and stops when that component is destroyed.</item>
/// <item>Scenes are loaded at the end of the frame. To let an object survive a scene change, call
/// <see cref="SceneObject.MakePersistent"/>.</item>
/// <item>An exception in a callback, a UI event handler or a routine is logged with the object's path. It ends only that call or routine,
/// and the frame continues.</item>
/// <item>While <see cref="Time.Scale"/> is 0, game time is paused. Waits in real time and the network continue.</item>
/// <item>Static events outlive scenes. Subscribe to them through <see cref="Listen"/>, so that the subscription ends with the
/// component.</item>
/// </list>
/// </remarks>
public abstract class Component : EngineObject
{
    private SceneObject? sceneObject;
    private List<Action>? cleanupActions;
    private bool enabled = true;
    private bool created;

    public SceneObject Object =>
        sceneObject ?? throw new InvalidOperationException($"{GetType().Name} isn't attached to an object yet. Add it to one first.");

    public Transform Transform => Object.Transform;

    public Stage Stage => Object.Stage;

    public string Name => Object.Name;

    /// <summary>Whether the component is switched on. It only runs if its object is active as well.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (sceneObject is not null && !IsDestroyed) UpdateIsRunning();
        }
    }

    /// <summary>Whether the component is enabled and its object is active. Only then does it receive frame callbacks and events.</summary>
    public bool IsRunning { get; private set; }

    internal bool HasStarted { get; set; }

    /// <summary>
    /// Whether the component is being destroyed. Lets <see cref="OnDisabled"/> tell this apart from merely being disabled.
    /// </summary>
    protected internal bool IsBeingDestroyed { get; private set; }

    /// <summary>
    /// Sequence number within the <see cref="Stage"/>, assigned when the component is added to its object. Among components with the same
    /// <see cref="StepOrderAttribute"/>, those with lower numbers are called first.
    /// </summary>
    internal long CreationNumber { get; private set; }

    internal void Attach(SceneObject owner)
    {
        if (sceneObject is not null)
            throw new InvalidOperationException($"{GetType().Name} is already attached to {sceneObject.Path}.");
        sceneObject = owner;
        CreationNumber = owner.Stage.GetNextCreationNumber();
    }

    /// <summary>
    /// Updates <see cref="IsRunning"/> after the component or its object was switched on or off, and notifies the component.
    /// </summary>
    internal void UpdateIsRunning()
    {
        if (IsDestroyed) return;
        bool shouldRun = enabled && Object.IsActive;
        if (Object.IsActive && !created)
        {
            Stage.StartOrDelay(this);
            return;
        }
        if (!created || shouldRun == IsRunning) return;

        IsRunning = shouldRun;
        if (shouldRun)
        {
            Stage.StartUpdating(this);
            RunGuarded(OnEnabled);
        }
        else
        {
            Stage.StopUpdating(this);
            if (!Object.IsActive) StopAllRoutines();
            RunGuarded(OnDisabled);
        }
    }

    internal void NotifyCreated()
    {
        if (created || IsDestroyed || !Object.IsActive) return;
        created = true;
        RunGuarded(OnCreated);
    }

    /// <summary>Destroys this component, but not its object, at the end of the frame or after a delay.</summary>
    /// <param name="delay">Delay in seconds of game time.</param>
    public void Destroy(float delay = 0) => Stage.DestroyLater(this, delay);

    public void DestroyNow()
    {
        if (IsDestroyed) return;
        IsBeingDestroyed = true;
        if (IsRunning)
        {
            IsRunning = false;
            Stage.StopUpdating(this);
            RunGuarded(OnDisabled);
        }

        StopAllRoutines();
        if (created) RunGuarded(OnDestroyed);
        if (cleanupActions is not null)
            foreach (var end in cleanupActions) RunGuarded(end);
        cleanupActions = null;

        IsDestroyed = true;
        Stage.Unregister(this);
        Object.Forget(this);
    }

    /// <summary>Subscribes to an event, and unsubscribes automatically when this component is destroyed.</summary>
    public void Listen(Action subscribe, Action unsubscribe)
    {
        subscribe();
        (cleanupActions ??= []).Add(unsubscribe);
    }

    /// <summary>
    /// Starts a coroutine and runs it up to its first wait. It stops when this component is destroyed, or when the object is deactivated
    /// while the component is enabled.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps)
    {
        if (IsDestroyed || !Object.IsActive)
            throw new InvalidOperationException($"{GetType().Name} on {Object.Path} can't start a routine, because it is destroyed or inactive.");
        return Stage.Routines.Start(this, steps);
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines() => Stage.Routines.StopAll(this);

    /// <summary>Runs a callback. Exceptions are logged with the object's path instead of being thrown.</summary>
    protected internal void RunGuarded(Action callback)
    {
        try { callback(); }
        catch (Exception error) { Log.Exception(error, this); }
    }

    public T? Get<T>() where T : class => Object.Get<T>();

    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }

    /// <summary>Called once, before the first <see cref="OnFixedStep"/> or <see cref="OnFrame"/>.</summary>
    protected internal virtual void OnStarted() { }

    /// <summary>Called every <see cref="Time.FixedDelta"/> seconds of game time, before the physics step.</summary>
    protected internal virtual void OnFixedStep() { }

    protected internal virtual void OnFrame() { }

    /// <summary>Called every frame after all <see cref="OnFrame"/> calls, tweens and routines, and before rendering.</summary>
    protected internal virtual void OnLateFrame() { }

    /// <summary>
    /// Called after a physics step in which a solid collider started touching another one. Covers the colliders on this object and, if it
    /// has a <see cref="Body"/>, all colliders of that body.
    /// </summary>
    protected internal virtual void OnContact(Contact contact) { }

    /// <summary>
    /// Called after a physics step in which two colliders started overlapping. At least one of them is a trigger, and at least one belongs
    /// to a <see cref="Body"/>.
    /// </summary>
    /// <param name="own">A collider of this object or its body.</param>
    /// <param name="other">The collider that <paramref name="own"/> overlaps.</param>
    protected internal virtual void OnTriggerEntered(Collider own, Collider other) { }

    /// <summary>Called when a trigger overlap ends, including when the other collider is disabled or destroyed.</summary>
    /// <param name="own">A collider of this object or its body.</param>
    /// <param name="other">The collider that <paramref name="own"/> overlapped. It may already be destroyed.</param>
    protected internal virtual void OnTriggerLeft(Collider own, Collider other) { }

    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }

    /// <summary>Called when the window gains or loses the keyboard focus.</summary>
    protected internal virtual void OnFocusChanged(bool hasFocus) { }

    /// <summary>
    /// Called twice after the frame loop was interrupted, for example while the computer was asleep: first with true, then with false.
    /// </summary>
    protected internal virtual void OnPauseChanged(bool paused) { }

    /// <summary>Called when the player minimises the window. The game continues in the background.</summary>
    protected internal virtual void OnMinimised() { }

    protected internal virtual void OnChildrenChanged() { }
}
