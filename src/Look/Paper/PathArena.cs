using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Frees the outlines created by <see cref="Shape"/> while a <see cref="Paper"/> is open, as soon as that paper is disposed of. Create
/// outlines that are needed for longer within <see cref="Keep"/>. Drawing a freed outline crashes the game.
/// </summary>
public static class PathArena
{
    /// <summary>Outlines to free when this thread closes its outermost paper. Null if no paper is open.</summary>
    [ThreadStatic] private static List<SKPath>? outlines;

    /// <summary>
    /// Starts to collect outlines on this thread. Returns false if an outer paper already does, which will also free them.
    /// </summary>
    internal static bool Open()
    {
        if (outlines != null)
            return false;
        outlines = [];
        return true;
    }

    /// <summary>Adds an outline to those that will be freed, if a paper is open.</summary>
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

    /// <summary>Creates outlines that outlive the current paper. They stay valid for as long as anything refers to them.</summary>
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
