using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Keeps track of the outlines that <see cref="Shape"/> creates while a <see cref="Paper"/> is open, and frees them when the paper is
/// disposed of. Use <see cref="Keep"/> for outlines that must live longer, because drawing a freed outline crashes the game.
/// </summary>
public static class PathArena
{
    /// <summary>Outlines to free when this thread disposes of its outermost paper. Null if no paper is open.</summary>
    [ThreadStatic] private static List<SKPath>? outlines;

    /// <summary>
    /// Starts collecting outlines on this thread. Returns false if an outer paper is already collecting them and will free them.
    /// </summary>
    internal static bool Open()
    {
        if (outlines != null)
            return false;
        outlines = [];
        return true;
    }

    /// <summary>Registers an outline to be freed together with the open paper, if there is one. Returns the same outline.</summary>
    internal static SKPath Collect(SKPath outline)
    {
        outlines?.Add(outline);
        return outline;
    }

    /// <summary>Frees all collected outlines and stops collecting.</summary>
    internal static void Free()
    {
        foreach (var outline in outlines!)
            outline.Dispose();
        outlines = null;
    }

    /// <summary>Creates outlines that outlive the current paper. The garbage collector frees them once they are no longer used.</summary>
    /// <param name="make">Creates and returns the outlines.</param>
    public static T Keep<T>(Func<T> make)
    {
        var previous = outlines;
        outlines = null;
        try
        {
            return make();
        }
        finally
        {
            outlines = previous;
        }
    }
}
