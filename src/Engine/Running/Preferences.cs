using System.Text.Json;
using System.Text.Json.Nodes;

namespace Kelthorn.Engine;

/// <summary>Small values that the player's machine keeps from run to run, such as switches and counters. They reach the disk with <see cref="Flush"/>.</summary>
public sealed class Preferences
{
    private readonly string file;
    private readonly JsonObject values;

    internal Preferences(string folder)
    {
        file = Path.Combine(folder, "preferences.json");
        values = Read();
    }

    public bool Has(string key) => values.ContainsKey(key);

    public int GetInt(string key, int absent = 0) => Get(key, absent);

    public float GetFloat(string key, float absent = 0) => Get(key, absent);

    public string GetString(string key, string absent = "") => Get(key, absent);

    public void SetInt(string key, int value) => values[key] = value;

    public void SetFloat(string key, float value) => values[key] = value;

    public void SetString(string key, string value) => values[key] = value;

    public void Delete(string key) => values.Remove(key);

    public void Flush()
    {
        string fresh = file + ".new";
        try
        {
            File.WriteAllText(fresh, values.ToJsonString());
            File.Move(fresh, file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Fault(error, "preferences");
        }
    }

    /// <summary>A value of another kind counts as absent.</summary>
    private T Get<T>(string key, T absent) => values[key] is JsonValue value && value.TryGetValue(out T? it) ? it : absent;

    private JsonObject Read()
    {
        try
        {
            if (File.Exists(file) && JsonNode.Parse(File.ReadAllBytes(file)) is JsonObject read) return read;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Fault(error, "preferences");
        }
        return [];
    }
}
