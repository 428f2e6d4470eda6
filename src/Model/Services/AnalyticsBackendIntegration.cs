using System.Globalization;
using System.Text;
using System.Text.Json;
using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Writes analytics events to a file on the player's machine, with one JSON object per line. Nothing is sent.</summary>
internal sealed class AnalyticsBackendIntegration(string folder) : IAnalyticsLogger
{
    /// <summary>Name of this backend in the remote configuration.</summary>
    public const string Name = "analytics";

    /// <summary>Maximum file size before a new file is started, in bytes. Only the most recent old file is kept.</summary>
    private const long MaxFileBytes = 1 << 20;

    private readonly string filePath = Path.Combine(folder, "analytics.log");

    /// <summary>Lines that haven't been written to the file yet.</summary>
    private readonly StringBuilder pendingLines = new();

    /// <summary>Names of events that aren't recorded.</summary>
    public IReadOnlyCollection<string> Blacklist { get; set; } = [];

    public void SetUserProperty(string name, string value) => Write(new() { ["property"] = name, ["value"] = value });

    public void LogEvent(AnalyticsEventType type, ReadOnlySpan<(string Name, object Value)> parameters)
    {
        string name = type.ToString().ToSnakeCase();
        if (Blacklist.Contains(name)) return;

        var line = new Dictionary<string, string?>
        {
            ["event"] = name,
            ["session_time"] = ToText((long)TimeManager.TimeSinceLaunch.TotalMilliseconds),
        };
        foreach (var (key, value) in parameters) line[key] = ToText(value);
        Write(line);
    }

    /// <summary>Writes an event for another service to the analytics file. The <see cref="Blacklist"/> doesn't apply.</summary>
    public void WriteToFile(string name, IReadOnlyDictionary<string, string> values)
    {
        var line = new Dictionary<string, string?> { ["event"] = name };
        foreach (var (key, value) in values) line[key] = value;
        Write(line);
    }

    /// <summary>Writes all pending lines to the file. If that fails, the lines are lost and the error is logged.</summary>
    public void Flush()
    {
        if (pendingLines.Length == 0) return;
        try
        {
            if (new FileInfo(filePath) is { Exists: true, Length: > MaxFileBytes })
                File.Move(filePath, filePath + ".old", overwrite: true);
            File.AppendAllText(filePath, pendingLines.ToString());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            this.LogAnalyticsError(error.Message);
        }
        pendingLines.Clear();
    }

    private static string? ToText(object value) => Convert.ToString(value, CultureInfo.InvariantCulture);

    private void Write(Dictionary<string, string?> line)
    {
        line["time"] = TimeManager.UtcNow.ToString("O", CultureInfo.InvariantCulture);
        pendingLines.AppendLine(JsonSerializer.Serialize(line));
    }
}
