namespace Kelthorn.Content;

/// <summary>A file of the game's content can't be read.</summary>
/// <param name="file">Below the content folder.</param>
/// <param name="line">Counted from 1; 0 if the fault has none.</param>
/// <param name="problem">What is wrong, with the key.</param>
/// <param name="folder">The content folder it was read from: a build's copy, unless a tool has asked.</param>
public sealed class ContentException(string file, long line, string problem, Exception? cause = null, string folder = "content")
    : Exception($"{Path.Combine(folder, file)}{(line > 0 ? $":{line}" : "")}: {problem}", cause)
{
    public string File => file;

    public long Line => line;

    public string Problem => problem;

    /// <summary>Errors of tasks, and of classes that can't be prepared, have their reason inside.</summary>
    public static ContentException? FindIn(Exception? error)
    {
        while (error is not (null or ContentException)) error = error.InnerException;
        return error as ContentException;
    }
}
