using System.Collections.Concurrent;
using System.Reflection;

namespace Kelthorn.Engine;

/// <summary>Which calls a class of components takes, found once from what it overrides.</summary>
internal sealed record CallKinds(bool Frame, bool FixedStep, bool LateFrame, int Order)
{
    private static readonly ConcurrentDictionary<Type, CallKinds> known = new();

    public static CallKinds Of(Type type) => known.GetOrAdd(type, static t => new CallKinds(
        Overrides(t, nameof(Component.OnFrame)), Overrides(t, nameof(Component.OnFixedStep)), Overrides(t, nameof(Component.OnLateFrame)),
        t.GetCustomAttribute<StepOrderAttribute>()?.Order ?? 0));

    private static bool Overrides(Type type, string method) =>
        type.GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component);
}
