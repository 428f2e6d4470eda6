using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// The one <typeparamref name="T"/> of the loaded scenes. It registers itself when it is created, or earlier, when somebody asks for <see cref="I"/>;
/// <see cref="Construct"/> runs then, and <see cref="CleanUp"/> when it goes. A second one is left alone.
/// </summary>
/// <typeparam name="T">The class that derives from this one.</typeparam>
public abstract class SingleBehaviour<T> : Component where T : SingleBehaviour<T>
{
    private static T? instance;
    private static bool locked;

    public static bool Exists => instance.IsAlive();

    public static T I
    {
        get
        {
            if (instance.IsAlive()) return instance;
            if (locked) throw new InvalidOperationException($"The instance of {typeof(T).Name} is being configured. Avoid recursive calls.");
            instance = Stage.Current.Find<T>() ?? throw new InvalidOperationException($"There is no any instance of {typeof(T).Name}.");
            instance.Construct();
            return instance;
        }
    }

    protected abstract void Construct();

    protected abstract void CleanUp();

    /// <summary>Cleans up now; the object goes at the end of the frame.</summary>
    public void Dispose()
    {
        Object.Destroy();
        Release();
    }

    protected sealed override void OnCreated()
    {
        if (instance.IsAlive()) return;
        locked = true;
        try
        {
            Construct();
            instance = (T)this;
        }
        finally { locked = false; }
    }

    protected sealed override void OnDestroyed() => Release();

    private void Release()
    {
        if (instance != this) return;
        instance = null;
        CleanUp();
    }
}
