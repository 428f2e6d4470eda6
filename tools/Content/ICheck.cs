namespace Kelthorn.Tools.Content;

/// <summary>One thing that must hold for the content. Add new ones to the list in Program.cs.</summary>
public interface ICheck
{
    /// <summary>What the problems are about, for the summary.</summary>
    string Name { get; }

    IEnumerable<Problem> Problems();
}

/// <param name="Place">A file from the repository's root, with the line if it is known.</param>
public sealed record Problem(string Place, string Text);
