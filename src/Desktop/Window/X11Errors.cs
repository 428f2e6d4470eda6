using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Morvek.Common;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>
/// What X11 can't do it reports as an error, and a program that doesn't hear it ends at once, without a word to the player. OpenGL without a driver that fits is such a case:
/// there the processor can draw.
/// </summary>
internal static unsafe partial class X11Errors
{
    /// <summary>Call before the first window.</summary>
    public static void Survive()
    {
        if (SDL_GetCurrentVideoDriver() == "x11") _ = XSetErrorHandler(&Note);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Note(nint display, Report* report)
    {
        GameLogger.LogWarning($"X11 reports error {report->Error} for request {report->Request}.{report->Part}", LogChannel.Service);
        return 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, Report*, int> handler);

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct Report
    {
        private readonly int type;
        private readonly nint display;
        private readonly nuint resource, serial;
        public readonly byte Error, Request, Part;
    }
}
