using System.Globalization;

namespace Kelthorn.Server;

/// <summary>Each connection is an open file, and of those a Linux process may only have so many. Without any left it dies.</summary>
public static class OpenFiles
{
    /// <summary>For the libraries, the other servers and the Redis, and for connections that are just being refused.</summary>
    public const int OwnNeed = 300;

    private const string Limits = "/proc/self/limits", Line = "Max open files";

    public static int ForConnections => File.Exists(Limits) && int.TryParse(File.ReadLines(Limits).First(static line => line.StartsWith(Line, StringComparison.Ordinal))[Line.Length..]
        .Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], CultureInfo.InvariantCulture, out int most) ? (int)Math.Min(most * 3L / 4, most - OwnNeed) : int.MaxValue;
}
