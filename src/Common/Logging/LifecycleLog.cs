namespace Morvek.Common;

/// <summary>Reports lifecycle stages of managers, such as the start and end of their initialisation.</summary>
public static class LifecycleLog
{
    /// <summary>Raised for every reported stage, with the stage, the class name and a message.</summary>
    public static event Action<LifecycleStage, string, string>? StageReported;

    public static void Trace(LifecycleStage stage, string className, string message) => StageReported?.Invoke(stage, className, message);

    public static void Trace(this ILifecycleLogger sender, LifecycleStage stage, string message) => Trace(stage, sender.GetType().Name, message);
}

/// <summary>Marker interface for classes that report to <see cref="LifecycleLog"/>.</summary>
public interface ILifecycleLogger;
