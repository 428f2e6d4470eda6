using System.Collections;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Base class for most components, with methods that run actions later. If the component is destroyed or its object is deactivated first,
/// the action never runs. Use <see cref="Async.Tasks"/> for actions that must run anyway, or that need to be paused or stopped.
/// </summary>
public abstract class Script : Component
{
    /// <summary>Runs an action after a delay in seconds of game time. If the delay is 0 or less, the action runs immediately.</summary>
    public void RunDelayed(float time, Action run) => StartRoutine(RunDelayedRoutine(time, run));

    /// <summary>Runs an action once, as soon as a condition is met. The condition is checked immediately and then every frame.</summary>
    public void RunByCondition(Func<bool> condition, Action run) => StartRoutine(RunByConditionRoutine(condition, run));

    public void RunNextFrame(Action run) => RunAfterFrames(1, run);

    public void RunAfterFrames(int frames, Action run) => StartRoutine(RunAfterFramesRoutine(frames, run));

    /// <summary>Runs an action every frame while a condition is met, starting immediately.</summary>
    public void RunWhile(Func<bool> condition, Action run) => StartRoutine(RunWhileRoutine(condition, run));

    public static IEnumerator RunDelayedRoutine(float time, Action run)
    {
        for (; time > 0; time -= Time.Delta) yield return null;
        run();
    }

    public static IEnumerator RunByConditionRoutine(Func<bool> condition, Action run)
    {
        while (!condition()) yield return null;
        run();
    }

    public static IEnumerator RunAfterFramesRoutine(int frames, Action run)
    {
        for (; frames > 0; frames--) yield return null;
        run();
    }

    public static IEnumerator RunWhileRoutine(Func<bool> condition, Action run)
    {
        while (condition())
        {
            run();
            yield return null;
        }
    }

    /// <summary>Creates a component on a new object named after the component's class.</summary>
    /// <param name="isImmortal">Whether the object survives scene changes.</param>
    public static T CreateInstance<T>(bool isImmortal) where T : Component, new() => CreateInstance<T>(typeof(T).Name, isImmortal);

    public static T CreateInstance<T>(string gameObjectName, bool isImmortal) where T : Component, new()
    {
        var owner = new SceneObject(gameObjectName);
        if (isImmortal) owner.Immortalize();
        return owner.Add<T>();
    }
}
