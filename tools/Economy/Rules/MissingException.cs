namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Thrown when a rule needs data that a content file doesn't contain.</summary>
internal sealed class MissingException(string path, string message) : Exception(message)
{
    /// <summary>Path of the content file that lacks the data, relative to the content folder.</summary>
    public string Path => path;
}
