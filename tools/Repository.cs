namespace Kelthorn.Tools;

/// <summary>Paths of the content and source folders in the repository that this tool runs from.</summary>
internal static class Repository
{
    public static string Content { get; } = Path.Combine(Root(), "content");

    public static string Source { get; } = Path.Combine(Root(), "src");

    private static string Root()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            if (File.Exists(Path.Combine(folder.FullName, "Kelthorn.slnx"))) return folder.FullName;
        }
        throw new DirectoryNotFoundException($"{AppContext.BaseDirectory} is not inside the repository. Run the tool with dotnet run.");
    }
}
