using Kelthorn.Engine;
using EngineLog = Kelthorn.Engine.Log;

namespace Morvek.Common;

/// <summary>All game code logs here. Each message becomes one line that names its channel; who wants the lines listens to <see cref="LogMessageReceived"/>.</summary>
public static class GameLogger
{
    public const string LogPrefix = "morvek::";

    private const string EngineFilter = nameof(LogLevel.Exception);

    /// <summary>An empty text, the line, its level.</summary>
    public static event Action<string, string, LogLevel>? LogMessageReceived;

    /// <summary>The engine's own log passes on nothing but errors.</summary>
    public static bool IsEngineLogEnabled => false;

    /// <summary>The first call of start-up.</summary>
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

    /// <summary>Shows a value that changes under its tag in the developer's log console.</summary>
    public static void LogTagged(string tag, object value) => DebugLogUtils.Watch(tag, value.ToString() ?? "");

    public static string FormatTable(LogTableBuilder table) => table.Build();

    public static string FormatObjectDump(ObjectDumpData dump)
    {
        var table = new LogTableBuilder(["Fields", "Values"], dump.TypeName);
        foreach (var field in dump.Fields) table.AddRow(field.Name, FormatFieldValue(field.Value, field.Type)?.ToString() ?? "");
        return table.Build();
    }

    /// <summary>A dictionary as text; any other value as it is.</summary>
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
