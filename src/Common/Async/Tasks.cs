using System.Collections;

namespace Morvek.Common.Async;

/// <summary>
/// Runs routines independently of the object that starts them. They continue after that object is destroyed, unless it stops them. When the
/// active scene changes, all of them are cancelled and pending actions never run.
/// </summary>
public static class Tasks
{
    public static TaskInfo StartAsync(IEnumerator run) => AsyncStuffPool.GetRunner().RunAsync(run);

    /// <inheritdoc cref="Script.RunDelayed"/>
    public static TaskInfo RunDelayed(float time, Action run) => StartAsync(Script.RunDelayedRoutine(time, run));

    /// <inheritdoc cref="Script.RunByCondition"/>
    public static TaskInfo RunByCondition(Func<bool> condition, Action run) => StartAsync(Script.RunByConditionRoutine(condition, run));

    public static TaskInfo RunNextFrame(Action run) => RunAfterFrames(1, run);

    public static TaskInfo RunAfterFrames(int frames, Action run) => StartAsync(Script.RunAfterFramesRoutine(frames, run));

    /// <inheritdoc cref="Script.RunWhile"/>
    public static TaskInfo RunWhile(Func<bool> condition, Action run) => StartAsync(Script.RunWhileRoutine(condition, run));
}
