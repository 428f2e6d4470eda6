using System.Text.RegularExpressions;

namespace Kelthorn.Tools.Content;

/// <summary>A quoted name found in the game's source code or in a settings file.</summary>
/// <param name="File">File path relative to the repository root.</param>
/// <param name="Name">The text between the quotes. Only contains letters, digits and underscores.</param>
/// <param name="IsComplete">
/// Whether <paramref name="Name"/> is the complete name. False if it is only the beginning of a string that is completed at runtime, such
/// as "lbl_hint_{number}".
/// </param>
internal sealed partial record QuotedName(string File, string Name, bool IsComplete)
{
    /// <summary>Finds all quoted names in the game's source code, settings and configs.</summary>
    public static IReadOnlyList<QuotedName> FindAll(string content)
    {
        var code = Directory.GetFiles(Repository.Source, "*.cs", SearchOption.AllDirectories)
            .Select(static file => (Path: file, Name: $"src/{Path.GetRelativePath(Repository.Source, file)}"));
        var settings = new[] { "Settings", "Config" }
            .SelectMany(folder => Directory.GetFiles(Path.Combine(content, folder), "*.json", SearchOption.AllDirectories))
            .Select(file => (Path: file, Name: $"content/{Path.GetRelativePath(content, file)}"));

        return
        [
            .. code.Concat(settings).AsParallel().AsOrdered().SelectMany(static file =>
                FindIn(System.IO.File.ReadAllText(file.Path)).Select(name => new QuotedName(file.Name.Replace('\\', '/'), name.Text, name.IsWhole))),
        ];
    }

    private static IEnumerable<(string Text, bool IsWhole)> FindIn(string text) =>
        Names().Matches(text).Select(static match => (match.Groups[1].Value, match.Value[^1] != '{'));

    /// <summary>Matches quoted names, and text keys in square brackets within a longer string, as in "[lbl_buy] 300".</summary>
    [GeneratedRegex("""(?:"|\[(?=lbl_))(\w+)["{\]]""")]
    private static partial Regex Names();
}
