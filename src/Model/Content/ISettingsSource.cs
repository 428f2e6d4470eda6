namespace Kelthorn.Content;

public interface ISettingsSource
{
    /// <summary>The record at a path, the same one every time; nothing if there is none or if it is of another kind.</summary>
    T? Get<T>(string path) where T : SettingsRecord;
}
