namespace Kelthorn.Look;

/// <summary>Where the look finds its tables and fonts.</summary>
public static class LookContent
{
    /// <summary>
    /// The folder with <c>Look</c> and <c>Fonts</c> in it. Set it before anything is drawn; tables and fonts are read once.
    /// </summary>
    public static string Root { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    internal static string Table(string file) => Path.Combine(Root, "Look", file);
    internal static string Font(string file) => Path.Combine(Root, "Fonts", file);
}
