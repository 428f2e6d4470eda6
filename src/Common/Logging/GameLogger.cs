using Kelthorn.Engine;
using EngineLog = Kelthorn.Engine.Log;

namespace Morvek.Common;

/// <summary>
/// Central log for all game code. Prefixes each message with its channel. Subscribe to <see cref="LogMessageReceived"/> to receive the log
/// lines.
/// </summary>
public static class GameLogger
{
    public const string LogPrefix = "morvek::";

    private const string EngineFilter = nameof(LogLevel.Exception);

    /// <summary>Raised for every log line. The first argument is always empty. The others are the line and its level.</summary>
    public static event Action<string, string, LogLevel>? LogMessageReceived;

    /// <summary>Whether the engine's own log includes messages below error level. Always false.</summary>
    public static bool IsEngineLogEnabled => false;

    /// <summary>Limits the engine's own log to errors and exceptions. Called first during start-up.</summary>
    public static void Init()
    {
        EngineLog.Enabled = false;
        Log($"Logger enabled:{IsEngineLogEnabled}, filter type: {EngineFilter}", LogChannel.Service);
    }

    public static void Log(string message, LogChannel channel, LogLevel level) =>
        LogMessageReceived?.Invoke("", $"{LogPrefix}$t:#{channel}# {message}", level);

    public static void Log(object message, LogChannel channel) => Log(message, channel, LogLevel.Log);

    public static void LogWarning(object message, LogChannel channel) => Log(message, channel, LogLevel.Warning);

    public static void LogError(object message, LogChannel channel) => Log(message, channel, LogLevel.Error);

    public static void LogFrom(object sender, object message, LogChannel channel) => Log($"{sender.GetType().Name}::{message}", channel, LogLevel.Log);

    public static void LogTable(string message, LogTableBuilder table, LogChannel channel, LogLevel level)
    {
        if (LogMessageReceived is not null) Log($"{message} \n{FormatTable(table)}", channel, level);
    }

    /// <summary>Logs the current value of a variable. The developers' log viewer shows the latest value under this tag.</summary>
    public static void LogTagged(string tag, object value) => DebugLogUtils.Watch(tag, value.ToString() ?? "");

    public static string FormatTable(LogTableBuilder table) => table.Build();

    public static string FormatObjectDump(ObjectDumpData dump)
    {
        var table = new LogTableBuilder(["Fields", "Values"], dump.TypeName);
        foreach (var field in dump.Fields) table.AddRow(field.Name, FormatFieldValue(field.Value, field.Type)?.ToString() ?? "");
        return table.Build();
    }

    /// <summary>Formats a dictionary as text. Returns any other value unchanged.</summary>
    public static object? FormatFieldValue(object? value, Type type)
    {
        bool isDictionary = type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>);
        if (!isDictionary || value is not System.Collections.IDictionary { } entries) return value;
        if (entries.Count == 0) return "Empty";

        var text = new System.Text.StringBuilder();
        foreach (System.Collections.DictionaryEntry entry in entries) text.Append($"{entry.Key}:{entry.Value}; ");
        return text.ToString();
    }

    private static void Log(object message, LogChannel channel, LogLevel level)
    {
        if (LogMessageReceived is not null) Log(message.ToString() ?? "", channel, level);
    }
}
