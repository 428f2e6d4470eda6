using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>
/// Who frees outlines. Every outline that <see cref="Shape"/> cuts while a <see cref="Paper"/> is open goes when that paper is disposed of,
/// so drawing code never has to. What stays from frame to frame is made inside <see cref="Keep"/>.
/// </summary>
public static class PathArena
{
    [ThreadStatic] private static List<SKPath>? floor;

    /// <summary>False if this thread is drawing already: the outer paper sweeps.</summary>
    internal static bool Open()
    {
        if (floor != null)
            return false;
        floor = [];
        return true;
    }

    internal static SKPath Take(SKPath outline)
    {
        floor?.Add(outline);
        return outline;
    }

    internal static void Sweep()
    {
        foreach (var outline in floor!)
            outline.Dispose();
        floor = null;
    }

    /// <summary>What is cut in here stays until nobody holds it any more.</summary>
    public static T Keep<T>(Func<T> make)
    {
        var was = floor;
        floor = null;
        try
        {
            return make();
        }
        finally
        {
            floor = was;
        }
    }
}
