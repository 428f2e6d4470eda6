namespace Kelthorn.Content;

public interface ISettingsSource
{
    /// <summary>
    /// Returns the settings record at the given path in content/Settings, or null if the file doesn't exist or contains another record
    /// type. Pass the path without the file extension. All calls for the same path return the same instance.
    /// </summary>
    T? Get<T>(string path) where T : SettingsRecord;
}
