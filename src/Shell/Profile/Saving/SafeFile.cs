namespace Kelthorn.Profile;

internal static class SafeFile
{
    private const int MostAttempts = 20;

    /// <summary>
    /// Replaces a file in one step: whenever the program or the machine dies, there is the former file or the new one, whole. Returns when the disk has it.
    /// </summary>
    /// <param name="time">Becomes the file's time of last change.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, DateTime time)
    {
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                Replace(path, bytes, time);
                return;
            }
            catch (Exception error) when (attempt < MostAttempts && IsHeld(error)) { Thread.Sleep(50); }
        }
    }

    private static void Replace(string path, ReadOnlySpan<byte> bytes, DateTime time)
    {
        string fresh = $"{path}.new";
        try
        {
            using (var file = File.OpenHandle(fresh, FileMode.Create, FileAccess.Write))
            {
                RandomAccess.Write(file, bytes, 0);
                File.SetLastWriteTimeUtc(file, time);
                RandomAccess.FlushToDisk(file);
            }
            File.Move(fresh, path, overwrite: true);
            // Once more, for the new name: without that a power failure could bring back the former file.
            using var named = File.OpenHandle(path, FileMode.Open, FileAccess.ReadWrite);
            RandomAccess.FlushToDisk(named);
        }
        catch (IOException error) when (IsDiskFull(error))
        {
            throw new IOException($"{SaveTrouble.DiskFull}: {path}", error);
        }
    }

    /// <summary>On Windows nobody can replace a file that a virus scanner or a backup looks at, which takes a moment.</summary>
    private static bool IsHeld(Exception error) =>
        OperatingSystem.IsWindows() && (error is UnauthorizedAccessException || error.HResult is unchecked((int)0x80070020));

    /// <summary>No room on the disk or for this user: on Linux and macOS the system's own numbers, on Windows those of its errors.</summary>
    private static bool IsDiskFull(IOException error) => error.HResult is 28 or 69 or 122 or unchecked((int)0x80070070) or unchecked((int)0x80070027);
}
