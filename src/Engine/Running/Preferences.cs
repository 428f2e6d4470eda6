using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelthorn.Engine;

/// <summary>
/// Key-value store for small local settings, such as flags and counters. Only <see cref="Flush"/> writes changes to disk.
/// </summary>
/// <remarks>
/// A damaged file is renamed and kept. A file that can't be opened is never overwritten. Its values are merged in as soon as it can be
/// read.
/// </remarks>
public sealed class Preferences
{
    /// <summary>How long to keep retrying if the file can't be opened at start-up.</summary>
    private static readonly TimeSpan timeout = TimeSpan.FromSeconds(1);

    private readonly string file;
    private readonly JsonObject values = [];
    private bool isRead;

    internal Preferences(string folder)
    {
        file = Path.Combine(folder, "preferences.json");
        Try(() => Read(timeout));
    }

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int defaultValue = 0) => Get(key, defaultValue);

    public float GetFloat(string key, float defaultValue = 0) => Get(key, defaultValue);

    public string GetString(string key, string defaultValue = "") => Get(key, defaultValue);

    public void SetInt(string key, int value) => values[key] = value;

    public void SetString(string key, string value) => values[key] = value;

    public void Delete(string key) => values.Remove(key);

    /// <summary>Writes all values to disk. Errors are logged, not thrown.</summary>
    public void Flush() => Try(() =>
    {
        if (!isRead) Read(TimeSpan.Zero);
        SafeFile.WriteQuickly(file, values.ToJsonString());
    });

    /// <summary>Returns the value stored under a key, or the default if the value is missing or has a different type.</summary>
    private T Get<T>(string key, T defaultValue) => values[key] is JsonValue value && value.TryGetValue(out T? result) ? result : defaultValue;

    /// <summary>Loads the values from the file. Values that have been set in the meantime are newer, so they are kept.</summary>
    private void Read(TimeSpan timeout)
    {
        try
        {
            if (SafeFile.Read(file, timeout) is { } bytes)
            {
                foreach (var (key, value) in FlatJson.Read(bytes)) values.TryAdd(key, value?.DeepClone());
            }
        }
        catch (JsonException error)
        {
            Log.Error($"{file} can't be read and is kept as {SafeFile.SetAside(file, "unreadable")}: {error.Message}");
        }
        isRead = true;
    }

    /// <summary>
    /// Runs a file operation and logs any file error, such as a locked file or a full disk. The player is told about such problems when the
    /// profile is saved, not here.
    /// </summary>
    private static void Try(Action work)
    {
        try { work(); }
        catch (Exception error) when (SafeFile.IsFileError(error))
        {
            Log.Error($"preferences: {error.Message}");
        }
    }
}
