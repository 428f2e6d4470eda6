namespace Kelthorn.Tools.Content;

/// <summary>A check of the game's content. Add new checks to the list in Program.cs.</summary>
public interface ICheck
{
    /// <summary>Name of the check, shown in the summary at the end of the output.</summary>
    string Name { get; }

    IEnumerable<Problem> Problems();
}

/// <summary>A problem that an <see cref="ICheck"/> has found in the game's content or code.</summary>
/// <param name="Location">File path relative to the repository root, followed by the line number if it is known.</param>
/// <param name="Text">Description of the problem.</param>
public sealed record Problem(string Location, string Text);
