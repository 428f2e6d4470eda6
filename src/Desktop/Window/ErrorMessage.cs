using System.Text;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>Shows fatal errors in a message box. Also works if there is no game window.</summary>
internal static unsafe class ErrorMessage
{
    /// <summary>Maximum number of characters per line.</summary>
    private const int MaxLineLength = 80;

    public static void Show(string title, string text)
    {
        try
        {
            string message = OperatingSystem.IsLinux() ? Wrap(text) : text;
            SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null).OrLog();
        }
        catch (DllNotFoundException)
        {
            if (OperatingSystem.IsWindows()) WindowsMessageBox.Show(title, text);
        }
    }

    /// <summary>Inserts line breaks into a text. The simplest message boxes on Linux don't wrap it themselves.</summary>
    private static string Wrap(string text)
    {
        var lines = new StringBuilder();
        int column = 0;

        foreach (string word in text.Replace("\n", " \n ").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (column > 0 && (word == "\n" || column + word.Length > MaxLineLength))
            {
                lines.Append('\n');
                column = 0;
            }
            if (word == "\n") continue;
            lines.Append(column > 0 ? " " : "").Append(word);
            column += word.Length + 1;
        }

        return lines.ToString();
    }
}
