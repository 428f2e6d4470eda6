namespace Kelthorn.Engine;

/// <summary>The engine's own log. Game code has a separate log, but exceptions in callbacks are always logged here.</summary>
public static class Log
{
    /// <summary>Whether ordinary messages and warnings are logged. Errors and exceptions are always logged.</summary>
    public static bool Enabled { get; set; } = true;

    /// <summary>
    /// Raised for every log entry, with its message, stack trace and level. The stack trace is empty unless the entry is an exception.
    /// </summary>
    public static event Action<string, string, LogLevel>? Received;

    /// <summary>Raised for every logged exception, on the thread that logs it.</summary>
    public static event Action<Exception>? ExceptionLogged;

    public static void Write(string text, LogLevel level = LogLevel.Log)
    {
        if (Enabled || level == LogLevel.Error) Received?.Invoke(text, "", level);
    }

    public static void Error(string text) => Write(text, LogLevel.Error);

    /// <summary>Logs an exception thrown by a component, prefixed with the component's object path and type.</summary>
    public static void Exception(Exception error, Component? source = null) =>
        Exception(error, source is null ? "" : $"{source.Object.Path} ({source.GetType().Name})");

    /// <summary>Logs an exception, prefixed with a short description of where it occurred, such as "saving".</summary>
    public static void Exception(Exception error, string place)
    {
        Received?.Invoke(place == "" ? error.Message : $"{place}: {error.Message}", error.ToString(), LogLevel.Exception);
        ExceptionLogged?.Invoke(error);
    }
}
