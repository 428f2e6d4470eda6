namespace Kelthorn.Content;

public interface IConfigSource
{
    /// <summary>Returns a config by its path in content/Config, without the extension.</summary>
    /// <exception cref="ContentException">The config is missing or invalid.</exception>
    T Get<T>(string path) where T : notnull;

    /// <summary>Returns the text of a file by its path in the content folder, with the extension.</summary>
    /// <exception cref="ContentException">The file is missing.</exception>
    string GetText(string path);
}
