using System.Text.Encodings.Web;
using System.Text.Json;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Writes log lines that end with a command for the developers' log viewer, such as a filter.</summary>
public static class DebugLogUtils
{
    /// <summary>Logs the current value of a variable. The developers' log viewer shows the latest value under this name.</summary>
    public static void Watch(string name, string value) => Log.Write($"{name} : {value}\n{Command("Watch", "name", name)}");

    public static void LogFiltered(string message, string filter, EngineObject? context = null) =>
        Log.Write($"{message}{FormatPath(context)}\n{Command("Filter", "name", filter)}");

    public static void LogAsType(string message, string typeName, EngineObject? context = null) =>
        Log.Write($"{message}{FormatPath(context)}\n{Command("LogType", "name", typeName)}");

    public static void Search(string text) => Log.Write(Command("Search", "text", text));

    private static string FormatPath(EngineObject? context) => context switch
    {
        SceneObject it => $" ({it.Path})",
        Component it => $" ({it.Object.Path})",
        _ => "",
    };

    private static string Command(string command, string key, string text) =>
        $$"""CPAPI:{"cmd":"{{command}}", "{{key}}":"{{JsonEncodedText.Encode(text, JavaScriptEncoder.UnsafeRelaxedJsonEscaping)}}"}""";
}
