using System.Collections.Concurrent;
using System.Reflection;

namespace Kelthorn.Engine;

/// <summary>
/// The update callbacks that a component type overrides, and its calling order from <see cref="StepOrderAttribute"/>. Cached per type.
/// </summary>
internal sealed record UpdateCallbacks(bool Frame, bool FixedStep, bool LateFrame, int Order)
{
    private static readonly ConcurrentDictionary<Type, UpdateCallbacks> cache = new();

    public static UpdateCallbacks Of(Type type) => cache.GetOrAdd(type, static t => new UpdateCallbacks(
        Frame: Overrides(t, nameof(Component.OnFrame)),
        FixedStep: Overrides(t, nameof(Component.OnFixedStep)),
        LateFrame: Overrides(t, nameof(Component.OnLateFrame)),
        Order: t.GetCustomAttribute<StepOrderAttribute>()?.Order ?? 0));

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
