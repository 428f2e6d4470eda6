using System.Runtime.InteropServices;

namespace Kelthorn.Desktop;

/// <summary>Configures the native heap, which mostly holds image data. Only has an effect on Linux.</summary>
internal static partial class NativeHeap
{
    private const int MmapThreshold = -3;                       // M_MMAP_THRESHOLD
    private const int ArenaMax = -8;                            // M_ARENA_MAX

    /// <summary>Minimum size, in bytes, of the memory blocks that are returned to the system as soon as they are freed.</summary>
    private const int LargeBlockBytes = 64 << 10;

    /// <summary>Maximum number of heaps shared by all threads. With only two, threads would have to wait for each other.</summary>
    private const int MaxHeaps = 4;

    /// <summary>
    /// Limits the number of native heaps. By default, glibc gives each thread its own heap, which wastes memory through fragmentation. Call
    /// this before starting other threads.
    /// </summary>
    public static void LimitHeaps()
    {
        if (OperatingSystem.IsLinux()) _ = mallopt(ArenaMax, MaxHeaps);
    }

    /// <summary>
    /// Makes the heap return large blocks, such as images, to the system as soon as they are freed. By default, glibc keeps them for reuse,
    /// which wastes more than 100 MB in a duel. Call this after the first frame, which would otherwise appear 40 ms later.
    /// </summary>
    public static void ReturnLargeBlocks()
    {
        if (OperatingSystem.IsLinux()) _ = mallopt(MmapThreshold, LargeBlockBytes);
    }

    [LibraryImport("libc")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories)]
    private static partial int mallopt(int parameter, int value);
}
