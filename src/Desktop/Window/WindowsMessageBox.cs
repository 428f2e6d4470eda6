using System.Runtime.InteropServices;

namespace Kelthorn.Desktop;

/// <summary>The message box that Windows itself has, for when the window library is what is missing.</summary>
internal static partial class WindowsMessageBox
{
    private const uint ErrorSign = 0x10;

    public static void Show(string title, string text) => _ = MessageBoxW(0, text, title, ErrorSign);

    [LibraryImport("user32", StringMarshalling = StringMarshalling.Utf16)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int MessageBoxW(nint owner, string text, string title, uint kind);
}
