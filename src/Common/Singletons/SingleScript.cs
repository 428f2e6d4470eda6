using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Base class for a singleton <see cref="Script"/> in the loaded scenes, accessed through <see cref="I"/>. <see cref="Construct"/> is
/// called when the component is created or first accessed, whichever comes first. <see cref="Dispose"/> is called when it is destroyed.
/// </summary>
/// <typeparam name="T">The derived class itself.</typeparam>
public abstract class SingleScript<T> : Script where T : SingleScript<T>
{
    private static T? instance;

    public static bool Exists => instance.IsAlive();

    public static T I
    {
        get
        {
            if (instance.IsAlive()) return instance;
            instance = Stage.Current.Find<T>() ?? throw new MissingObjectException($"There is no any instance of {typeof(T).Name}");
            instance.Construct();
            return instance;
        }
    }

    protected abstract void Construct();

    protected abstract void Dispose();

    protected sealed override void OnCreated()
    {
        if (instance.IsAlive()) return;
        instance = this as T ?? throw new MissingObjectException($"The type of this is not {typeof(T).Name}");
        Construct();
    }

    protected sealed override void OnDestroyed()
    {
        if (instance == this) instance = null;
        Dispose();
    }
}
