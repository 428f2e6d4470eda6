namespace Kelthorn.Content;

public interface ISettingsSource
{
    /// <summary>
    /// Returns a record by its path in content/Settings, without the extension. Each call returns the same instance. Returns null if there
    /// is no such file or if its record has another type.
    /// </summary>
    T? Get<T>(string path) where T : SettingsRecord;
}
