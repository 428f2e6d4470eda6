/*
 * Checks the scheduling of delayed and repeated work through the static Tasks class and through
 * separate AsyncRunner instances. Nothing runs in the background: a test starts tasks, advances
 * the headless stage by frames or seconds, and then compares the shared call counter. The TaskInfo
 * handles returned at the start are used to pause, stop or extend a task, and must stay harmless
 * once it has ended.
 */
using System.Collections;
using Kelthorn.Engine;
using Morvek.Common.Async;

namespace Morvek.Common.Tests;

public sealed class TasksTest
{
    private HeadlessStage stage = null!;
    private int calls;

    /// <summary>
    /// NUnit uses one fixture instance for all its tests by default, so the counter has to be reset
    /// along with the stage.
    /// </summary>
    [SetUp]
    public void SetUp() => (stage, calls) = (new HeadlessStage(), 0);

    [TearDown]
    public void TearDown() => stage.Dispose();

    private void Count() => calls++;

    /// <summary>
    /// This routine never ends by itself, so a counter that stops rising shows that its task was
    /// stopped.
    /// </summary>
    private IEnumerator CountEveryFrame()
    {
        while (true)
        {
            Count();
            yield return null;
        }
    }

    [Test]
    public void TasksWaitForFramesOrGameTime()
    {
        // Of these four calls, only RunWhile must not invoke the callback, because its condition
        // is false from the start. That makes three.
        Tasks.RunDelayed(0, Count);
        Tasks.RunAfterFrames(0, Count);
        Tasks.RunByCondition(() => true, Count);
        Tasks.RunWhile(() => false, Count);
        Assert.That(calls, Is.EqualTo(3), "tasks that have nothing to wait for run immediately");

        var next = Tasks.RunNextFrame(Count);
        Assert.That((calls, next.IsAlive), Is.EqualTo((3, true)));
        stage.Frame();
        Assert.That((calls, next.IsAlive), Is.EqualTo((4, false)));

        Tasks.RunDelayed(1, Count);
        Time.Scale = 0;
        stage.Run(2);
        Assert.That(calls, Is.EqualTo(4), "game time stands still");
        Time.Scale = 1;
        // The extra 0.1 seconds leave room for the frame that first passes the one-second delay.
        stage.Run(1.1);
        Assert.That(calls, Is.EqualTo(5));
    }

    [Test]
    public void APausedTaskKeepsItsRemainingTime()
    {
        // One of the two seconds passes before the pause, and the three paused seconds don't
        // count. The task is thus at 1.9 seconds at the first check and at 2.1 at the second.
        var task = Tasks.RunDelayed(2, Count);
        stage.Run(1);
        task.Pause();
        stage.Run(3);
        task.Resume();
        stage.Run(0.9);
        Assert.That(calls, Is.Zero);
        stage.Run(0.2);
        Assert.That(calls, Is.EqualTo(1));
    }

    [Test]
    public void AnOldHandleDoesNotAffectALaterTask()
    {
        var runner = new AsyncRunner();
        var ended = runner.RunDelayed(0, Count);
        var stopped = runner.StartAsync(CountEveryFrame());
        runner.Stop(stopped);
        // A frame passes before the new tasks start, so that the runners of the ended and the
        // stopped task are available again.
        stage.Frame();
        var later = runner.StartAsync(CountEveryFrame());
        var latest = runner.StartAsync(CountEveryFrame());

        Assert.That(new[] { later.Runner, latest.Runner }, Is.EquivalentTo(new[] { ended.Runner, stopped.Runner }), "the pooled runners are reused");

        // The first two handles refer to runners that now execute other tasks, and the default
        // handle refers to none. Stopping or pausing through them must do nothing, which the count
        // of two running tasks confirms below.
        foreach (var handle in new[] { ended, stopped, default })
        {
            runner.Stop(handle);
            handle.Pause();
            handle.Stop();
            Assert.That(() => handle.ContinueWith(CountEveryFrame()), Throws.InvalidOperationException);
        }

        calls = 0;
        stage.Frame();
        Assert.That((calls, runner.TasksCount), Is.EqualTo((2, 2)));
        runner.StopAll();
        stage.Frame();
        Assert.That((calls, runner.TasksCount), Is.EqualTo((2, 0)));
    }

    [Test]
    public void ContinuationsRunInOrderUnderTheSameHandle()
    {
        List<int> completedSteps = [];
        // The variable is declared separately because the callback uses it. The callback runs a
        // frame later, when the handle has been assigned.
        TaskInfo task = default;
        task = Tasks.RunNextFrame(() =>
        {
            completedSteps.Add(1);
            task.ContinueWith(Script.RunAfterFramesRoutine(1, () => completedSteps.Add(2)));
            task.ContinueWith(Script.RunAfterFramesRoutine(0, () => completedSteps.Add(3)));
            task.ContinueWith(Script.RunAfterFramesRoutine(1, () => completedSteps.Add(4)));
        });
        // The first frame completes step 1 and starts the wait for step 2. The second completes
        // step 2 and also step 3, which waits for no frames. Step 4 needs the third frame, so the
        // handle is still alive here.
        stage.Frames(2);
        Assert.That((completedSteps.Count, task.IsAlive), Is.EqualTo((3, true)));
        stage.Frame();
        Assert.That(completedSteps, Is.EqualTo(new[] { 1, 2, 3, 4 }));
        Assert.That(task.IsAlive, Is.False);
    }

    [Test]
    public void AnErrorEndsOnlyTheRoutineThatThrewIt([Values] bool inNestedRoutine)
    {
        stage.AllowsErrors = true;
        var task = Tasks.StartAsync(inNestedRoutine ? Nested() : Failing());
        // Failing waits for a frame before it throws, so the continuation is attached in time. It
        // must run even though the routine before it failed.
        task.ContinueWith(Script.RunAfterFramesRoutine(0, Count));
        stage.Frames(3);
        Assert.That(stage.Errors.Single(), Does.Contain("Task (RoutineExecutor): oh"));
        Assert.That((calls, task.IsAlive), Is.EqualTo((1, false)));

        IEnumerator Nested() { yield return Failing(); }

        IEnumerator Failing()
        {
            yield return null;
            throw new InvalidOperationException("oh");
        }
    }

    [Test]
    public void ASceneChangeStopsAllTasks()
    {
        stage.Stage.Scenes.Register("Next", () => { });
        Tasks.RunDelayed(0, Count);
        stage.Frames(2);                                    // leaves one idle runner in the pool
        var runner = new AsyncRunner();
        var task = runner.StartAsync(CountEveryFrame());
        // This object starts an endless task while the old scene is being destroyed. That task
        // must be stopped too, or the counter would rise after the change.
        new SceneObject("last").Add<StartsATaskWhenDestroyed>().Start = CountEveryFrame;

        stage.Stage.Scenes.Load("Next");
        stage.Frame();
        // The routines may have counted before they were stopped, so only calls from here on
        // matter.
        calls = 0;
        stage.Frames(3);
        Assert.That((calls, task.IsAlive, runner.TasksCount), Is.EqualTo((0, false, 0)));

        // Tasks started after the scene change must run normally.
        Tasks.RunNextFrame(Count);
        stage.Frame();
        Assert.That(calls, Is.EqualTo(1));
    }

    private sealed class StartsATaskWhenDestroyed : Component
    {
        public Func<IEnumerator> Start { get; set; } = null!;
        protected override void OnDestroyed() => Tasks.StartAsync(Start());
    }
}
