using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Kelthorn.Desktop;

[SuppressMessage("ApiDesign", "RS0030", Justification = "The game's time comes from here")]
internal static partial class SystemClock
{
    /// <summary>ID of CLOCK_BOOTTIME on Linux, which keeps running while the computer is asleep.</summary>
    private const int LinuxBootTimeClock = 7;

    /// <summary>
    /// ID of CLOCK_MONOTONIC on macOS, which keeps running while the computer is asleep. The Linux clock with the same name stops during
    /// sleep.
    /// </summary>
    private const int MacMonotonicClock = 6;

    /// <summary>
    /// Number of seconds since an arbitrary point in time. Keeps counting while the computer is asleep, and isn't affected by changes to
    /// the system's date and time. <see cref="Stopwatch"/> stops during sleep on some systems.
    /// </summary>
    public static double Now
    {
        get
        {
            int clockId = -1;
            if (OperatingSystem.IsLinux()) clockId = LinuxBootTimeClock;
            else if (OperatingSystem.IsMacOS()) clockId = MacMonotonicClock;

            if (clockId >= 0 && clock_gettime(clockId, out var time) == 0)
                return time.Seconds + time.Nanoseconds * 1e-9;
            return (double)Stopwatch.GetTimestamp() / Stopwatch.Frequency;
        }
    }

    [LibraryImport("libc")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int clock_gettime(int clockId, out TimeSpec time);

    [StructLayout(LayoutKind.Sequential)]
    private struct TimeSpec
    {
        public nint Seconds, Nanoseconds;
    }
}
