using System.Runtime.InteropServices;

namespace Kelthorn.Desktop;

/// <summary>
/// Native Windows message box for errors. Only used if the SDL library can't be loaded, because SDL normally shows error messages.
/// </summary>
internal static partial class WindowsMessageBox
{
    private const uint ErrorIcon = 0x10;                    // MB_ICONERROR

    public static void Show(string title, string text) => _ = MessageBoxW(0, text, title, ErrorIcon);

    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);
}
