namespace Kelthorn.Content;

public interface IConfigSource
{
    /// <exception cref="ContentException">There is no such config, or it has a fault.</exception>
    T Get<T>(string path) where T : notnull;

    /// <exception cref="ContentException">There is no such text.</exception>
    string GetText(string path);
}
