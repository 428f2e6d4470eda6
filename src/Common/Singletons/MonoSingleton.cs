using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Made on first use, on an object of the active scene with which it goes; the next use makes a new one.</summary>
/// <typeparam name="T">The class that derives from this one.</typeparam>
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
