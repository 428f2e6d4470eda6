namespace Kelthorn.Engine;

/// <summary>The engine's own log. Game code writes to the game's log; faults in callbacks always come here.</summary>
public static class Log
{
    /// <summary>Whether plain lines and warnings are passed on; errors and faults are in any case.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>Text, stack or place, level.</summary>
    public static event Action<string, string, LogLevel>? Received;

    /// <summary>Hears every fault, on the thread on which it happened.</summary>
    public static event Action<Exception>? Faulted;

    public static void Write(string text, LogLevel level = LogLevel.Log)
    {
        if (Enabled || level == LogLevel.Error) Received?.Invoke(text, "", level);
    }

    public static void Error(string text) => Write(text, LogLevel.Error);

    /// <summary>An error that escaped from a callback, with the path of the object whose callback it was.</summary>
    public static void Exception(Exception error, Component? from = null) =>
        Exception(error, from is null ? "" : $"{from.Object.Path} ({from.GetType().Name})");

    public static void Exception(Exception error, string place)
    {
        Received?.Invoke(place == "" ? error.Message : $"{place}: {error.Message}", error.ToString(), LogLevel.Exception);
        Faulted?.Invoke(error);
    }
}
