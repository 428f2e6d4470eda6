using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Base class for a singleton component in the loaded scenes, accessed through <see cref="I"/>. <see cref="Construct"/> is called when the
/// component is created or first accessed, whichever comes first. <see cref="CleanUp"/> is called when it is destroyed. Further components
/// of the same class are ignored.
/// </summary>
/// <typeparam name="T">The derived class itself.</typeparam>
public abstract class SingleBehaviour<T> : Component where T : SingleBehaviour<T>
{
    private static T? instance;
    private static bool isConstructing;

    public static bool Exists => instance.IsAlive();

    public static T I
    {
        get
        {
            if (instance.IsAlive()) return instance;
            if (isConstructing)
                throw new InvalidOperationException($"The instance of {typeof(T).Name} is being configured. Avoid recursive calls.");

            instance = Stage.Current.Find<T>() ?? throw new InvalidOperationException($"There is no any instance of {typeof(T).Name}.");
            instance.Construct();
            return instance;
        }
    }

    protected abstract void Construct();

    protected abstract void CleanUp();

    /// <summary>Calls <see cref="CleanUp"/> immediately, and destroys the object at the end of the frame.</summary>
    public void Dispose()
    {
        Object.Destroy();
        Release();
    }

    protected sealed override void OnCreated()
    {
        if (instance.IsAlive()) return;
        isConstructing = true;
        try
        {
            Construct();
            instance = (T)this;
        }
        finally { isConstructing = false; }
    }

    protected sealed override void OnDestroyed() => Release();

    private void Release()
    {
        if (instance != this) return;
        instance = null;
        CleanUp();
    }
}
