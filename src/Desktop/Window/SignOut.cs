using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// Only a window's own procedure hears on Windows that the player signs out or shuts down, and the system ends the program as soon as that returns. The window
/// library says nothing of it, so this stands before the library's procedure.
/// </summary>
internal static unsafe partial class SignOut
{
    private const int Procedure = -4;
    private const uint SessionEnds = 0x16;

    private static nint former;
    private static Action? save;

    /// <param name="window">The system's own handle.</param>
    /// <param name="onEnd">Has to be done when it returns.</param>
    public static void Heed(nint window, Action onEnd)
    {
        save = onEnd;
        former = SetWindowLongPtrW(window, Procedure, (nint)(delegate* unmanaged[Stdcall]<nint, uint, nint, nint, nint>)&Hear);
    }

    /// <summary>No error may escape from here.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvStdcall)])]
    private static nint Hear(nint window, uint message, nint isCertain, nint reason)
    {
        try
        {
            if (message == SessionEnds && isCertain != 0) save!();
        }
        catch (Exception error) { Log.Exception(error, "signing out"); }
        return CallWindowProcW(former, window, message, isCertain, reason);
    }

    [LibraryImport("user32")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial nint SetWindowLongPtrW(nint window, int what, nint value);

    [LibraryImport("user32")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint first, nint second);
}
