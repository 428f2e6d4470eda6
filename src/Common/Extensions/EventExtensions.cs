using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Raises events safely. If a subscriber throws an exception, the exception is logged and the other subscribers are still called.
/// </summary>
public static class EventExtensions
{
    public static void Raise(this Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Stage.Current.RunGuarded(handler, GetHandlerName(handler));
    }

    public static void Raise<T>(this Action<T>? handlers, T value)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Stage.Current.RunGuarded(() => handler(value), GetHandlerName(handler));
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Stage.Current.RunGuarded(() => handler(first, second), GetHandlerName(handler));
    }

    private static string GetHandlerName(Delegate handler) => $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}";
}
