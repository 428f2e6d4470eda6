using System.Diagnostics.CodeAnalysis;

namespace Kelthorn.Engine;

/// <summary>Extension methods that check whether a scene object or component still exists.</summary>
public static class Liveness
{
    /// <summary>Whether the object exists: false if it is null or has been destroyed.</summary>
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? it) => it is { IsDestroyed: false };

    /// <summary>
    /// Returns the object, or null if it has been destroyed. Use this before ?. and ??, which don't notice destroyed objects.
    /// </summary>
    public static T? Alive<T>(this T? it) where T : EngineObject => it is { IsDestroyed: false } ? it : null;
}
