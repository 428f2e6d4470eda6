namespace Morvek.Common.Async;

public interface IRoutineExecutorOwner
{
    /// <summary>The host has nothing left to run, or is gone.</summary>
    void OnRunnerRemoved(RoutineExecutor runner);
}
