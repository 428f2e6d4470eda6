using System.Text.RegularExpressions;

namespace Kelthorn.Tools.Content;

/// <summary>A name between quotes in the game's code or in a setting.</summary>
/// <param name="File">From the repository's root.</param>
/// <param name="IsWhole">Else the game goes on with it: "lbl_hint_{number}".</param>
internal sealed partial record QuotedName(string File, string Name, bool IsWhole)
{
    public static IReadOnlyList<QuotedName> All(string content)
    {
        var code = Directory.GetFiles(Repository.Source, "*.cs", SearchOption.AllDirectories).Select(static file => (Path: file, Name: $"src/{Path.GetRelativePath(Repository.Source, file)}"));
        var settings = new[] { "Settings", "Config" }.SelectMany(folder => Directory.GetFiles(Path.Combine(content, folder), "*.json", SearchOption.AllDirectories))
            .Select(file => (Path: file, Name: $"content/{Path.GetRelativePath(content, file)}"));
        return [.. code.Concat(settings).AsParallel().AsOrdered().SelectMany(static file => In(System.IO.File.ReadAllText(file.Path)).Select(name => new QuotedName(file.Name.Replace('\\', '/'), name.Text, name.IsWhole)))];
    }

    private static IEnumerable<(string Text, bool IsWhole)> In(string text) => Names().Matches(text).Select(static match => (match.Groups[1].Value, match.Value[^1] != '{'));

    /// <summary>Texts may stand in brackets within others.</summary>
    [GeneratedRegex("""(?:"|\[(?=lbl_))(\w+)["{\]]""")]
    private static partial Regex Names();
}
