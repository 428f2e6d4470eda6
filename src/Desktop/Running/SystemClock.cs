using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Kelthorn.Desktop;

[SuppressMessage("ApiDesign", "RS0030", Justification = "The game's time comes from here")]
internal static partial class SystemClock
{
    /// <summary>Seconds that run on while the machine sleeps, and that no change of date or hour moves. <see cref="Stopwatch"/> stands still in sleep on some systems.</summary>
    public static double Now
    {
        get
        {
            int kind = OperatingSystem.IsLinux() ? 7 : OperatingSystem.IsMacOS() ? 6 : -1;    // CLOCK_BOOTTIME, and CLOCK_MONOTONIC as macOS means it
            if (kind >= 0 && clock_gettime(kind, out var time) == 0) return time.Seconds + time.Nanoseconds * 1e-9;
            return (double)Stopwatch.GetTimestamp() / Stopwatch.Frequency;
        }
    }

    [LibraryImport("libc")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int clock_gettime(int kind, out TimeSpec time);

    [StructLayout(LayoutKind.Sequential)]
    private struct TimeSpec
    {
        public nint Seconds, Nanoseconds;
    }
}
