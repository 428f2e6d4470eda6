using System.Runtime.InteropServices;

namespace Kelthorn.Desktop;

/// <summary>Memory that isn't the runtime's, above all for pictures.</summary>
internal static partial class NativeHeap
{
    private const int MmapThreshold = -3;       // M_MMAP_THRESHOLD
    private const int Large = 64 << 10;

    /// <summary>
    /// Pictures go back to the system as soon as nobody needs them. As it is, glibc soon keeps the room of all of them for later, and as each thread paints into
    /// a heap of its own, more than 100 MB lie idle in a duel. The first picture comes 40 ms later with it, so it has to wait for that.
    /// </summary>
    public static void GiveBackSoon()
    {
        if (OperatingSystem.IsLinux()) _ = mallopt(MmapThreshold, Large);
    }

    [LibraryImport("libc")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int mallopt(int what, int value);
}
