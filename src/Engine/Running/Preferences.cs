using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelthorn.Engine;

/// <summary>
/// Small values that the player's machine keeps from run to run, such as switches and counters. They reach the disk with <see cref="Flush"/>. A file that can't
/// be used is put aside. One that can't be opened now is never replaced: what it holds is taken over as soon as that works.
/// </summary>
public sealed class Preferences
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(1);

    private readonly string file;
    private readonly JsonObject values = [];
    private bool isRead;

    internal Preferences(string folder)
    {
        file = Path.Combine(folder, "preferences.json");
        Try(() => Read(patience));
    }

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int absent = 0) => Get(key, absent);

    public float GetFloat(string key, float absent = 0) => Get(key, absent);

    public string GetString(string key, string absent = "") => Get(key, absent);

    public void SetInt(string key, int value) => values[key] = value;

    public void SetString(string key, string value) => values[key] = value;

    public void Delete(string key) => values.Remove(key);

    public void Flush() => Try(() =>
    {
        if (!isRead) Read(TimeSpan.Zero);
        SafeFile.WriteQuickly(file, values.ToJsonString());
    });

    /// <summary>A value of another kind counts as absent.</summary>
    private T Get<T>(string key, T absent) => values[key] is JsonValue value && value.TryGetValue(out T? it) ? it : absent;

    /// <summary>What was set meanwhile is newer than the file.</summary>
    private void Read(TimeSpan patience)
    {
        try
        {
            if (SafeFile.Read(file, patience) is { } bytes)
                foreach (var (key, value) in FlatJson.Read(bytes)) values.TryAdd(key, value?.DeepClone());
        }
        catch (JsonException error)
        {
            Log.Error($"{file} can't be used and is kept as {SafeFile.SetAside(file, "unreadable")}: {error.Message}");
        }
        isRead = true;
    }

    /// <summary>A full or locked disk is no fault of the game's, and whoever saves the profile tells the player of it.</summary>
    private static void Try(Action work)
    {
        try { work(); }
        catch (Exception error) when (SafeFile.IsRefused(error)) { Log.Error($"preferences: {error.Message}"); }
    }
}
