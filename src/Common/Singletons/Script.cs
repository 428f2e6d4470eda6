using System.Collections;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// The base of nearly every component: runs actions later. These waits end with the component, or when its object is switched off, without calling back.
/// For a wait that outlives the caller, or that can be paused and stopped, see <see cref="Async.Tasks"/>.
/// </summary>
public abstract class Script : Component
{
    /// <summary>After so many seconds of game time; at once for 0 and less.</summary>
    public void RunDelayed(float time, Action run) => StartRoutine(RunDelayedRoutine(time, run));

    /// <summary>Once, as soon as the condition holds; it is tested now and then every frame.</summary>
    public void RunByCondition(Func<bool> condition, Action run) => StartRoutine(RunByConditionRoutine(condition, run));

    public void RunNextFrame(Action run) => RunAfterFrames(1, run);

    public void RunAfterFrames(int frames, Action run) => StartRoutine(RunAfterFramesRoutine(frames, run));

    /// <summary>Now and every frame, as long as the condition holds.</summary>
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

    /// <summary>Puts a new component on an object of its own, named after its class.</summary>
    /// <param name="isImmortal">Whether the object outlives changes of scene.</param>
    public static T CreateInstance<T>(bool isImmortal) where T : Component, new() => CreateInstance<T>(typeof(T).Name, isImmortal);

    public static T CreateInstance<T>(string gameObjectName, bool isImmortal) where T : Component, new()
    {
        var owner = new SceneObject(gameObjectName);
        if (isImmortal) owner.Immortalize();
        return owner.Add<T>();
    }
}
