using System.Runtime.InteropServices;

namespace Kelthorn.Desktop;

/// <summary>Memory that isn't the runtime's, above all for pictures.</summary>
internal static partial class NativeHeap
{
    private const int MmapThreshold = -3, ArenaMax = -8;        // M_MMAP_THRESHOLD, M_ARENA_MAX
    private const int Large = 64 << 10, Heaps = 4;

    /// <summary>Call before there are many threads: as it is, glibc gives each of them a heap of its own, and there are holes in all. With two they wait for each other.</summary>
    public static void Share()
    {
        if (OperatingSystem.IsLinux()) _ = mallopt(ArenaMax, Heaps);
    }

    /// <summary>
    /// Pictures go back to the system as soon as nobody needs them. As it is, glibc soon keeps the room of all of them for later: more than 100 MB lie idle in a duel.
    /// The first picture comes 40 ms later with it, so it has to wait for that.
    /// </summary>
    public static void GiveBackSoon()
    {
        if (OperatingSystem.IsLinux()) _ = mallopt(MmapThreshold, Large);
    }

    [LibraryImport("libc")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int mallopt(int what, int value);
}
