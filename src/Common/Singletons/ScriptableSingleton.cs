using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Data without a scene object, made on first use and there until the stage ends.</summary>
/// <typeparam name="T">The class that derives from this one.</typeparam>
public abstract class ScriptableSingleton<T> where T : ScriptableSingleton<T>, new()
{
    private static T? instance;
    private readonly Stage stage = Stage.Current;

    public static bool Exists => instance is not null && Stage.Exists && instance.stage == Stage.Current;

    public static T I => Exists ? instance! : instance = new T();
}
