using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Base class for a singleton manager that must be initialised with one of the Init methods before it is used. Scene changes destroy the
/// manager, unless its <see cref="OnInit"/> makes it persistent.
/// </summary>
/// <typeparam name="T">The derived class itself.</typeparam>
public abstract class StrictSingleton<T> : Component where T : StrictSingleton<T>, new()
{
    private static T? instance;

    public static string LifecycleLabel => $"StrictSingleton<{typeof(T).Name}>";

    /// <summary>Whether the manager has been initialised and still exists.</summary>
    [MemberNotNullWhen(true, nameof(instance))]
    public static bool Exists => instance.IsAlive();

    /// <summary>The manager. If it hasn't been initialised, this logs an error and returns null.</summary>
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

    /// <summary>Registers and initialises the given manager, unless one already exists.</summary>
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

    public static void InitInstanceFromExistingGameObject() => Init(
        static () => Stage.Current.Find<T>() ?? throw new MissingObjectException($"There is no any instance of {typeof(T).Name}"),
        nameof(InitInstanceFromExistingGameObject));

    /// <summary>Creates and initialises the manager, unless one already exists.</summary>
    /// <param name="template">Function that creates the object and returns its component.</param>
    public static void InitInstanceFromPrefab(Func<T> template) =>
        Init(() => Templates.Build(template), nameof(InitInstanceFromPrefab));

    public static void ClearInstance() => instance = null;

    protected sealed override void OnDestroyed()
    {
        Log.Write($"StrictSingleton {typeof(T).FullName} was destroyed");
        if (instance == this) ClearInstance();
    }

    private static void Init(Func<T> find, string methodName)
    {
        if (Exists) return;
        LifecycleLog.Trace(LifecycleStage.BeginInit, LifecycleLabel, methodName);
        SetInstance(find());
        LifecycleLog.Trace(LifecycleStage.EndInit, LifecycleLabel, methodName);
    }
}
