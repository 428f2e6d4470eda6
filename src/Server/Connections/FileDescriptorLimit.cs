using System.Globalization;

namespace Kelthorn.Server;

/// <summary>
/// Derives a connection limit from the number of files that a Linux process can have open. Connections count as files, and a process that
/// runs out of file descriptors crashes.
/// </summary>
public static class FileDescriptorLimit
{
    /// <summary>
    /// Number of file descriptors reserved for libraries, the other servers, Redis, and client connections that are being refused.
    /// </summary>
    public const int ReservedFiles = 300;

    private const string LimitsFile = "/proc/self/limits";
    private const string LineStart = "Max open files";

    /// <summary>
    /// Maximum number of client connections that the open file limit allows. Three connections can take up to four files.
    /// </summary>
    public static int MaxConnections
    {
        get
        {
            if (!File.Exists(LimitsFile)) return int.MaxValue; // not Linux
            string line = File.ReadLines(LimitsFile).First(static line => line.StartsWith(LineStart, StringComparison.Ordinal));
            string softLimit = line[LineStart.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0];
            if (!int.TryParse(softLimit, CultureInfo.InvariantCulture, out int files)) return int.MaxValue; // "unlimited"
            return (int)Math.Min(files * 3L / 4, files - ReservedFiles);
        }
    }
}
