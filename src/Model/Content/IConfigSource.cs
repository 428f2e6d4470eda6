namespace Kelthorn.Content;

public interface IConfigSource
{
    /// <summary>Returns the config at the given path in content/Config. Pass the path without the file extension.</summary>
    /// <exception cref="ContentException">The config is missing or invalid.</exception>
    T Get<T>(string path) where T : notnull;

    /// <summary>Returns the text of a file in the content folder. Pass the path with the file extension.</summary>
    /// <exception cref="ContentException">The file is missing.</exception>
    string GetText(string path);
}
