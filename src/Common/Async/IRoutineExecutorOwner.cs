namespace Morvek.Common.Async;

public interface IRoutineExecutorOwner
{
    /// <summary>Called when an executor has finished all its coroutines or has been destroyed.</summary>
    void OnRunnerRemoved(RoutineExecutor runner);
}
