using System.Collections.Concurrent;
using System.Reflection;

namespace Kelthorn.Engine;

/// <summary>The update callbacks that a component type overrides, and its <see cref="StepOrderAttribute"/>. Cached for each type.</summary>
internal sealed record CallKinds(bool Frame, bool FixedStep, bool LateFrame, int Order)
{
    private static readonly ConcurrentDictionary<Type, CallKinds> known = new();

    public static CallKinds Of(Type type) => known.GetOrAdd(type, static t => new CallKinds(
        Frame: Overrides(t, nameof(Component.OnFrame)),
        FixedStep: Overrides(t, nameof(Component.OnFixedStep)),
        LateFrame: Overrides(t, nameof(Component.OnLateFrame)),
        Order: t.GetCustomAttribute<StepOrderAttribute>()?.Order ?? 0));

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
