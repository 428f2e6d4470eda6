namespace Kelthorn.Content;

/// <summary>Thrown when a content file is missing or invalid.</summary>
/// <param name="file">Path of the file within the content folder.</param>
/// <param name="line">Line number of the error, counted from 1. Pass 0 if the error doesn't belong to a line.</param>
/// <param name="problem">Description of the error. Include the JSON path of the invalid value.</param>
/// <param name="cause">The underlying exception, or null.</param>
/// <param name="folder">The content folder that the file was read from.</param>
public sealed class ContentException(string file, long line, string problem, Exception? cause = null, string folder = "content")
    : Exception($"{Path.Combine(folder, file)}{(line > 0 ? $":{line}" : "")}: {problem}", cause)
{
    public string File => file;

    public long Line => line;

    public string Problem => problem;

    /// <summary>
    /// Returns the <see cref="ContentException"/> among an exception and its inner exceptions, or null if there is none. Tasks and static
    /// constructors wrap errors in other exceptions.
    /// </summary>
    public static ContentException? FindIn(Exception? error)
    {
        while (error is not (null or ContentException)) error = error.InnerException;
        return error as ContentException;
    }
}
