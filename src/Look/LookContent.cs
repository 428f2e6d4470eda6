namespace Kelthorn.Look;

/// <summary>Paths of the tables and fonts used for drawing.</summary>
public static class LookContent
{
    /// <summary>
    /// Path of the folder that contains <c>Look</c> and <c>Fonts</c>. Set it before anything is drawn, because tables and fonts are read
    /// only once.
    /// </summary>
    public static string Root { get; set; } = Path.Combine(AppContext.BaseDirectory, "content");

    internal static string GetTablePath(string file) => Path.Combine(Root, "Look", file);
    internal static string GetFontPath(string file) => Path.Combine(Root, "Fonts", file);
}
