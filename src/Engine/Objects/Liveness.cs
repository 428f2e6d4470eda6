using System.Diagnostics.CodeAnalysis;

namespace Kelthorn.Engine;

/// <summary>Extension methods that check whether a scene object or component still exists.</summary>
public static class Liveness
{
    /// <summary>Whether the object is neither null nor destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? engineObject) => engineObject is { IsDestroyed: false };

    /// <summary>
    /// Returns the object, or null if it has been destroyed. Use this before ?. and ??, which don't treat destroyed objects as null.
    /// </summary>
    public static T? Alive<T>(this T? engineObject) where T : EngineObject => engineObject is { IsDestroyed: false } ? engineObject : null;
}
