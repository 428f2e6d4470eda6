using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// A manager that start-up sets up by one of the Init operations before anybody may use it. It outlives changes of scene only if its
/// <see cref="OnInit"/> asks for that.
/// </summary>
/// <typeparam name="T">The class that derives from this one.</typeparam>
public abstract class StrictSingleton<T> : Component where T : StrictSingleton<T>, new()
{
    private static T? instance;

    public static string LifecycleLabel => $"StrictSingleton<{typeof(T).Name}>";

    /// <summary>Set up and still there.</summary>
    [MemberNotNullWhen(true, nameof(instance))]
    public static bool Exists => instance.IsAlive();

    /// <summary>Null, with an error in the engine's log, before it was set up.</summary>
    public static T Instance
    {
        get
        {
            if (Exists) return instance;
            Log.Error($"{typeof(T).FullName}.Instance called before Init. You should call Init manually for StrictSingleton then access Instance");
            return null!;
        }
    }

    protected abstract void OnInit();

    public static void SetInstance(T it)
    {
        if (Exists) return;
        it.Object.Name = $"[{typeof(T).Name}]";
        instance = it;
        it.OnInit();
        Log.Write($"StrictSingleton {typeof(T).Name} was initialized");
    }

    public static void InitInstanceFromEmptyGameObject() =>
        Init(static () => new SceneObject().Add<T>(), nameof(InitInstanceFromEmptyGameObject));

    public static void InitInstanceFromExistingGameObject() =>
        Init(static () => Stage.Current.Find<T>() ?? throw new MissingObjectException($"There is no any instance of {typeof(T).Name}"), nameof(InitInstanceFromExistingGameObject));

    /// <param name="template">Builds the object and returns its component.</param>
    public static void InitInstanceFromPrefab(Func<T> template) =>
        Init(() => Templates.Build(template), nameof(InitInstanceFromPrefab));

    public static void ClearInstance() => instance = null;

    protected sealed override void OnDestroyed()
    {
        Log.Write($"StrictSingleton {typeof(T).FullName} was destroyed");
        if (instance == this) ClearInstance();
    }

    private static void Init(Func<T> find, string way)
    {
        if (Exists) return;
        LifecycleLog.Trace(LifecycleStage.BeginInit, LifecycleLabel, way);
        SetInstance(find());
        LifecycleLog.Trace(LifecycleStage.EndInit, LifecycleLabel, way);
    }
}
