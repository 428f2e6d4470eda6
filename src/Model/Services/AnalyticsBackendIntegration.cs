using System.Globalization;
using System.Text;
using System.Text.Json;
using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Keeps the reports on the player's own machine, in a file with a JSON object a line. Nothing leaves it.</summary>
internal sealed class AnalyticsBackendIntegration(string folder) : IAnalyticsLogger
{
    /// <summary>Under which remote config speaks of it.</summary>
    public const string Name = "analytics";

    /// <summary>Bytes after which a new file begins; the one before is kept.</summary>
    private const long MaxFileBytes = 1 << 20;

    private readonly string file = Path.Combine(folder, "analytics.log");
    private readonly StringBuilder unwritten = new();

    /// <summary>Names of events that are not reported.</summary>
    public IReadOnlyCollection<string> Blacklist { get; set; } = [];

    public void SetUserProperty(string name, string value) => Write(new() { ["property"] = name, ["value"] = value });

    public void LogEvent(AnalyticsEventType type, ReadOnlySpan<(string Name, object Value)> parameters)
    {
        string name = type.ToString().ToSnakeCase();
        if (Blacklist.Contains(name)) return;
        var line = new Dictionary<string, string?> { ["event"] = name, ["session_time"] = Text((long)TimeManager.TimeSinceLaunch.TotalMilliseconds) };
        foreach (var (key, value) in parameters) line[key] = Text(value);
        Write(line);
    }

    /// <summary>What isn't for analytics but is kept beside it.</summary>
    public void WriteDown(string name, IReadOnlyDictionary<string, string> values)
    {
        var line = new Dictionary<string, string?> { ["event"] = name };
        foreach (var (key, value) in values) line[key] = value;
        Write(line);
    }

    /// <summary>Puts into the file what has come together.</summary>
    public void Flush()
    {
        if (unwritten.Length == 0) return;
        try
        {
            if (new FileInfo(file) is { Exists: true, Length: > MaxFileBytes }) File.Move(file, file + ".old", overwrite: true);
            File.AppendAllText(file, unwritten.ToString());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            this.LogAnalyticsError(error.Message);
        }
        unwritten.Clear();
    }

    private static string? Text(object value) => Convert.ToString(value, CultureInfo.InvariantCulture);

    private void Write(Dictionary<string, string?> line)
    {
        line["time"] = TimeManager.UtcNow.ToString("O", CultureInfo.InvariantCulture);
        unwritten.AppendLine(JsonSerializer.Serialize(line));
    }
}
