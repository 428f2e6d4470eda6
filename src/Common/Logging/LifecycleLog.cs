namespace Morvek.Common;

/// <summary>Managers tell here which stage of their life they have reached.</summary>
public static class LifecycleLog
{
    /// <summary>Stage, class name, message.</summary>
    public static event Action<LifecycleStage, string, string>? StageReported;

    public static void Trace(LifecycleStage stage, string className, string message) => StageReported?.Invoke(stage, className, message);

    public static void Trace(this ILifecycleLogger sender, LifecycleStage stage, string message) => Trace(stage, sender.GetType().Name, message);
}

/// <summary>Marks the classes that report to <see cref="LifecycleLog"/>.</summary>
public interface ILifecycleLogger;
