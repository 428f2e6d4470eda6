using System.Collections;

namespace Morvek.Common.Async;

/// <summary>Starts tasks in the same way as <see cref="Tasks"/>, but can also stop all of them at once.</summary>
public sealed class AsyncRunner : IRoutineExecutorOwner
{
    private readonly HashSet<RoutineExecutor> runners = [];

    public int TasksCount => runners.Count;

    public TaskInfo[] GetActiveTasks() => [.. runners.Select(runner => runner.GetTask())];

    public TaskInfo StartAsync(IEnumerator routine)
    {
        var runner = AsyncStuffPool.GetRunner();
        runner.SetUp(this);
        runners.Add(runner);
        return runner.RunAsync(routine);
    }

    /// <summary>Runs an action after a delay in seconds of game time, or immediately if the delay is 0 or less.</summary>
    public TaskInfo RunDelayed(float time, Action run) => StartAsync(Script.RunDelayedRoutine(time, run));

    /// <summary>Runs an action once, as soon as a condition is met. The condition is checked immediately and then every frame.</summary>
    public TaskInfo RunByCondition(Func<bool> condition, Action run) => StartAsync(Script.RunByConditionRoutine(condition, run));

    public TaskInfo RunNextFrame(Action run) => RunAfterFrames(1, run);

    public TaskInfo RunAfterFrames(int frames, Action run) => StartAsync(Script.RunAfterFramesRoutine(frames, run));

    /// <summary>Runs an action immediately and then every frame, for as long as a condition is met.</summary>
    public TaskInfo RunWhile(Func<bool> condition, Action run) => StartAsync(Script.RunWhileRoutine(condition, run));

    /// <summary>Stops a task that this runner started. Does nothing if the task has ended or belongs to another runner.</summary>
    public void Stop(TaskInfo taskInfo)
    {
        if (taskInfo.IsAlive && runners.Contains(taskInfo.Runner!)) taskInfo.Stop();
    }

    public void StopAll()
    {
        foreach (var runner in runners.ToArray()) runner.Stop();
    }

    void IRoutineExecutorOwner.OnRunnerRemoved(RoutineExecutor runner) => runners.Remove(runner);
}
