using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>For events that many parts of the game listen to: an error in one handler is logged and doesn't keep the others from hearing.</summary>
public static class EventExtensions
{
    public static void Raise(this Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Stage.Current.Guard(handler, PlaceOf(handler));
    }

    public static void Raise<T>(this Action<T>? handlers, T value)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Stage.Current.Guard(() => handler(value), PlaceOf(handler));
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Stage.Current.Guard(() => handler(first, second), PlaceOf(handler));
    }

    private static string PlaceOf(Delegate handler) => $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}";
}
