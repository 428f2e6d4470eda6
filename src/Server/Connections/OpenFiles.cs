using System.Globalization;

namespace Kelthorn.Server;

/// <summary>Each connection is an open file, and of those a Linux process may only have so many. Without any left it dies.</summary>
internal static class OpenFiles
{
    private const string Limits = "/proc/self/limits", Line = "Max open files";

    /// <summary>The rest is for the libraries, the other servers and the Redis, and for connections that are just being refused.</summary>
    public static int ForConnections => File.Exists(Limits) && int.TryParse(File.ReadLines(Limits).First(static line => line.StartsWith(Line, StringComparison.Ordinal))[Line.Length..]
        .Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], CultureInfo.InvariantCulture, out int most) ? most * 3 / 4 : int.MaxValue;
}
