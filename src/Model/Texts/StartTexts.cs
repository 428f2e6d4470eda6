using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Texts;

/// <summary>What the player is told by the system's own message box, because there is no page to tell it on.</summary>
public static class StartTexts
{
    /// <summary>The tables may be what is missing.</summary>
    private const string NoTexts = "A part of the game is missing or torn: {0}. Install the game again; what you have earned stays.";

    /// <param name="error">Why there is no game to see.</param>
    /// <param name="machine">Knows the player's language.</param>
    public static string Of(Exception error, Platform machine)
    {
        var (key, place) = Explain(error);
        return string.Format(Find(key, machine), place);
    }

    private static (string Key, string Place) Explain(Exception error)
    {
        if (error is StartException known) return (known.TextKey, known.Place);
        if (ContentException.FindIn(error) is { } torn) return ("lbl_start_content", $"content/{torn.File}");
        while (error.InnerException is { } reason) error = reason;
        return error switch
        {
            FileNotFoundException { FileName: { } file } => ("lbl_start_content", file),
            DirectoryNotFoundException => ("lbl_start_content", LookContent.Root),
            DllNotFoundException => ExplainLibrary(error.Message),
            _ => ("lbl_start_error", error.Message),
        };
    }

    /// <summary>The system's long report names the library and, on Linux, what that itself would need.</summary>
    private static (string Key, string Place) ExplainLibrary(string report) =>
        report.Split('\n').FirstOrDefault(static line => line.Contains(".so") && !line.StartsWith('/') && !line.Contains('\'')) is { } needed
            ? ("lbl_start_error", needed)
            : ("lbl_start_content", report.Split('\'')[1]);

    private static string Find(string key, Platform machine)
    {
        try { return LocalizationTable.Read(ConfigProvider.GetLocalizationTable(Localization.LanguageOf(machine)))[key]; }
        catch (Exception error) when (error is ContentException or KeyNotFoundException || SafeFile.IsRefused(error)) { return NoTexts; }
    }
}
