using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Texts;

/// <summary>Error messages for the system's message box, shown when the game can't start.</summary>
public static class StartTexts
{
    /// <summary>English message shown if the text tables can't be read.</summary>
    private const string FallbackMessage = "A part of the game is missing or torn: {0}. Install the game again; what you have earned stays.";

    /// <summary>Returns the message that explains to the player why the game can't start.</summary>
    /// <param name="error">The exception that stopped the game.</param>
    /// <param name="platform">The platform, which determines the language.</param>
    public static string GetMessage(Exception error, Platform platform)
    {
        var (key, place) = Explain(error);
        return string.Format(Find(key, platform), place);
    }

    /// <summary>Returns the message key for an exception, and the file, folder or error to insert into the message.</summary>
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

    /// <summary>
    /// Returns the message key for a missing native library, and the library's name, taken from .NET's long error message. On Linux, this
    /// can be a system library that one of the game's own libraries needs.
    /// </summary>
    private static (string Key, string Place) ExplainLibrary(string report) =>
        report.Split('\n').FirstOrDefault(static line => line.Contains(".so") && !line.StartsWith('/') && !line.Contains('\'')) is { } needed
            ? ("lbl_start_error", needed)
            : ("lbl_start_content", report.Split('\'')[1]);

    private static string Find(string key, Platform platform)
    {
        try { return LocalizationTable.Read(ConfigProvider.GetLocalizationTable(Localization.GetLastLanguage(platform)))[key]; }
        catch (Exception error) when (error is ContentException or KeyNotFoundException || SafeFile.IsFileError(error)) { return FallbackMessage; }
    }
}
