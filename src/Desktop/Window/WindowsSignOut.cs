using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// Saves the game when the user signs out of Windows or shuts it down. SDL doesn't report this, so this class receives the window's
/// messages before SDL does. Windows ends the program as soon as the message has been handled.
/// </summary>
internal static unsafe partial class WindowsSignOut
{
    private const int WindowProcedureIndex = -4;                // GWLP_WNDPROC
    private const uint EndSessionMessage = 0x16;                // WM_ENDSESSION

    private static nint sdlProcedure;
    private static Action? save;

    /// <summary>Starts watching a window's messages for the end of the Windows session.</summary>
    /// <param name="window">The window's native handle (HWND).</param>
    /// <param name="onEnd">Called when the session ends. Must finish saving before it returns.</param>
    public static void Watch(nint window, Action onEnd)
    {
        save = onEnd;
        sdlProcedure = SetWindowLongPtrW(window, WindowProcedureIndex, (nint)(delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint>)&OnMessage);
    }

    /// <summary>
    /// Handles the end of the session and forwards all window messages to SDL. Called by Windows, so no exception may escape.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint OnMessage(nint window, uint message, nint isCertain, nint reason)
    {
        try
        {
            if (message == EndSessionMessage && isCertain != 0) save!();
        }
        catch (Exception error) { Log.Exception(error, "signing out"); }
        return CallWindowProcW(sdlProcedure, window, message, isCertain, reason);
    }

    [LibraryImport("user32")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial nint SetWindowLongPtrW(nint window, int index, nint value);

    [LibraryImport("user32")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint first, nint second);
}
