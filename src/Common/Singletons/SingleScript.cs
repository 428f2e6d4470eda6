using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// A <see cref="Script"/> of which the loaded scenes hold one. It registers itself when it is created, or earlier, when somebody asks for <see cref="I"/>;
/// <see cref="Construct"/> runs then, and <see cref="Dispose"/> when it goes.
/// </summary>
/// <typeparam name="T">The class that derives from this one.</typeparam>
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
