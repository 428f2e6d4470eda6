using System.Collections;

namespace Morvek.Common.Async;

/// <summary>Runs tasks like <see cref="Tasks"/>, but keeps track of them, so <see cref="StopAll"/> can stop them together.</summary>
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

    /// <inheritdoc cref="Script.RunDelayed"/>
    public TaskInfo RunDelayed(float time, Action run) => StartAsync(Script.RunDelayedRoutine(time, run));

    /// <inheritdoc cref="Script.RunByCondition"/>
    public TaskInfo RunByCondition(Func<bool> condition, Action run) => StartAsync(Script.RunByConditionRoutine(condition, run));

    public TaskInfo RunNextFrame(Action run) => RunAfterFrames(1, run);

    public TaskInfo RunAfterFrames(int frames, Action run) => StartAsync(Script.RunAfterFramesRoutine(frames, run));

    /// <inheritdoc cref="Script.RunWhile"/>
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
