using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Base class for a singleton component that is created on first use. It is destroyed with the active scene, and created again when it is
/// next used.
/// </summary>
/// <typeparam name="T">The derived class itself.</typeparam>
public abstract class MonoSingleton<T> : Script where T : MonoSingleton<T>, new()
{
    private static T? instance;

    public static bool Exists => instance.IsAlive();

    public static T I => instance.IsAlive() ? instance : instance = CreateInstance<T>(isImmortal: false);

    protected abstract void Dispose();

    protected sealed override void OnDestroyed()
    {
        if (instance == this) instance = null;
        Dispose();
    }
}
