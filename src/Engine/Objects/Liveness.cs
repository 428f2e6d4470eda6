using System.Diagnostics.CodeAnalysis;

namespace Kelthorn.Engine;

/// <summary>The one way to ask whether something is still there.</summary>
public static class Liveness
{
    public static bool IsAlive([NotNullWhen(true)] this EngineObject? it) => it is { IsDestroyed: false };

    /// <summary>The object itself, or null once it was destroyed; for use with ?. and ??.</summary>
    public static T? Alive<T>(this T? it) where T : EngineObject => it is { IsDestroyed: false } ? it : null;
}
