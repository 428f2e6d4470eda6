using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Morvek.Common;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>
/// Logs X11 errors instead of ending the program. By default, Xlib exits without telling the player, for example if there is no matching
/// OpenGL driver, even though the game could still render on the CPU.
/// </summary>
internal static unsafe partial class X11Errors
{
    /// <summary>Installs the error handler. Call this before creating the first window.</summary>
    public static void InstallHandler()
    {
        if (SDL_GetCurrentVideoDriver() == "x11") _ = XSetErrorHandler(&OnError);
    }

    /// <summary>Called by Xlib for each error. The return value is ignored.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int OnError(nint display, ErrorEvent* report)
    {
        GameLogger.LogWarning($"X11 reports error {report->Error} for request {report->Request}.{report->RequestMinor}", LogChannel.Service);
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, ErrorEvent*, int> handler);

    /// <summary>Memory layout of Xlib's XErrorEvent.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct ErrorEvent
    {
        private readonly int type;
        private readonly nint display;
        private readonly nuint resource, serial;
        public readonly byte Error, Request, RequestMinor;
    }
}
