namespace Kelthorn.Look;

/// <summary>Paths of the content files needed for drawing: text tables and fonts.</summary>
public static class LookContent
{
    /// <summary>
    /// Path of the content folder, which contains <c>Look</c> and <c>Fonts</c>. Set it before anything is drawn, because tables and fonts
    /// are loaded only once.
    /// </summary>
    public static string Root { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    internal static string GetTablePath(string file) => Path.Combine(Root, "Look", file);
    internal static string GetFontPath(string file) => Path.Combine(Root, "Fonts", file);
}
