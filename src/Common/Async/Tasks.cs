using System.Collections;

namespace Morvek.Common.Async;

/// <summary>
/// Runs coroutines that aren't tied to the object that starts them: they continue even if that object is destroyed. When the active scene
/// changes, all of them are cancelled and pending actions never run.
/// </summary>
public static class Tasks
{
    public static TaskInfo StartAsync(IEnumerator run) => AsyncStuffPool.GetRunner().RunAsync(run);

    /// <summary>Runs an action after a delay in seconds of game time, or immediately if the delay is 0 or less.</summary>
    public static TaskInfo RunDelayed(float time, Action run) => StartAsync(Script.RunDelayedRoutine(time, run));

    /// <summary>Runs an action once, as soon as a condition is met. The condition is checked immediately and then every frame.</summary>
    public static TaskInfo RunByCondition(Func<bool> condition, Action run) => StartAsync(Script.RunByConditionRoutine(condition, run));

    public static TaskInfo RunNextFrame(Action run) => RunAfterFrames(1, run);

    public static TaskInfo RunAfterFrames(int frames, Action run) => StartAsync(Script.RunAfterFramesRoutine(frames, run));

    /// <summary>Runs an action immediately and then every frame, for as long as a condition is met.</summary>
    public static TaskInfo RunWhile(Func<bool> condition, Action run) => StartAsync(Script.RunWhileRoutine(condition, run));
}
