using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Base class for singleton data that doesn't need a scene object. The instance is created on first use and lasts as long as the
/// <see cref="Stage"/>.
/// </summary>
/// <typeparam name="T">The derived class itself.</typeparam>
public abstract class ScriptableSingleton<T> where T : ScriptableSingleton<T>, new()
{
    private static T? instance;
    private readonly Stage stage = Stage.Current;

    public static bool Exists => instance is not null && Stage.Exists && instance.stage == Stage.Current;

    public static T I => Exists ? instance! : instance = new T();
}
