using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;

namespace Kelthorn.Engine;

/// <summary>
/// Reads and writes the player's files. Retries while another program, such as a virus scanner, has a file locked. Retrying blocks the
/// calling thread, so use a background thread while the game is running.
/// </summary>
public static class SafeFile
{
    /// <summary>Prefix of the exception message if the disk is full. Callers check for it.</summary>
    public const string DiskFull = "Disk full";

    /// <summary>Maximum number of attempts while a file is locked.</summary>
    private const int MaxAttempts = 20;

    /// <summary>Maximum size of a file that can be read, in bytes. The game's own files are far smaller.</summary>
    private const int MaxBytes = 16 * 1024 * 1024;

    /// <summary>Windows error code for a file that is open in another program.</summary>
    private const int SharingViolation = unchecked((int)0x80070020);

    private static readonly TimeSpan retryDelay = TimeSpan.FromMilliseconds(50);

    /// <summary>Current system time in UTC, used for file names and last-modified times.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Other programs use this clock for their files, too")]
    public static DateTime Now => DateTime.UtcNow;

    /// <summary>
    /// Returns the contents of a file, or null if it doesn't exist. The game never writes files over 16 MB, so only the first byte of such
    /// a file is returned and callers treat it as damaged.
    /// </summary>
    /// <param name="path">Path of the file.</param>
    /// <param name="timeout">How long to keep retrying if the file can't be opened.</param>
    /// <exception cref="IOException">The file still couldn't be opened after the timeout.</exception>
    /// <exception cref="UnauthorizedAccessException">Access to the file was still denied after the timeout.</exception>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Waits for other programs on a background thread")]
    public static byte[]? Read(string path, TimeSpan timeout)
    {
        for (long start = Stopwatch.GetTimestamp(); ;)
        {
            try
            {
                using var file = File.OpenRead(path);
                byte[] bytes = new byte[file.Length <= MaxBytes ? file.Length : 1];
                return bytes[..file.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false)];
            }
            catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException) { return null; }
            catch (Exception error) when (IsFileError(error) && Stopwatch.GetElapsedTime(start) < timeout)
            {
                Thread.Sleep(retryDelay);
            }
        }
    }

    /// <summary>
    /// Replaces a file atomically. After a crash or power failure, either the complete old version or the complete new one exists. Returns
    /// once the data is safely on disk.
    /// </summary>
    /// <param name="path">Path of the file.</param>
    /// <param name="bytes">New contents of the file.</param>
    /// <param name="time">Last-modified time to store with the file, in UTC.</param>
    public static void Write(string path, byte[] bytes, DateTime time)
    {
        string temporaryPath = $"{path}.new";
        try
        {
            Retry(() =>
            {
                using var file = File.OpenHandle(temporaryPath, FileMode.Create, FileAccess.Write);
                RandomAccess.Write(file, bytes, 0);
                File.SetLastWriteTimeUtc(file, time);
                RandomAccess.FlushToDisk(file);
            });
            Retry(() => File.Move(temporaryPath, path, overwrite: true));

            // Flush again after renaming. Otherwise, a power failure could bring back the old file.
            Retry(() =>
            {
                using var named = File.OpenHandle(path, FileMode.Open, FileAccess.ReadWrite);
                RandomAccess.FlushToDisk(named);
            });
        }
        catch (IOException error) when (IsDiskFull(error))
        {
            throw new IOException($"{DiskFull}: {path}", error);
        }
    }

    /// <summary>
    /// Replaces a file without waiting until the data is on disk. Use this for data that changes often and that the player can afford to
    /// lose.
    /// </summary>
    public static void WriteQuickly(string path, string text)
    {
        string temporaryPath = $"{path}.new";
        Retry(() => File.WriteAllText(temporaryPath, text));
        Retry(() => File.Move(temporaryPath, path, overwrite: true));
    }

    /// <summary>
    /// Renames a file to keep it from being overwritten. A later version of the game or technical support may still be able to use it.
    /// </summary>
    /// <param name="path">Path of the file.</param>
    /// <param name="reason">One-word reason, such as "unreadable". Becomes the new file extension.</param>
    /// <returns>The new path.</returns>
    public static string SetAside(string path, string reason)
    {
        string newPath = GetSetAsidePath(path, reason);
        Retry(() => File.Move(path, newPath, overwrite: true));
        return newPath;
    }

    /// <summary>Returns the path that <see cref="SetAside"/> would give a file. The path includes the current time.</summary>
    /// <param name="path">Path of the file.</param>
    /// <param name="reason">One-word reason, such as "unreadable". Becomes the new file extension.</param>
    public static string GetSetAsidePath(string path, string reason) => $"{path}.{Now:yyyyMMdd-HHmmss}.{reason}";

    /// <summary>Deletes a folder and its contents. Retries if files are still being written there.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Waits until a save has finished")]
    public static void DeleteFolder(string folder)
    {
        for (int attempt = 1; Directory.Exists(folder); attempt++)
        {
            try { Directory.Delete(folder, recursive: true); }
            catch (IOException) when (attempt < MaxAttempts) { Thread.Sleep(retryDelay); }
        }
    }

    /// <summary>Whether an exception comes from the file system, for example because a file is locked or the disk is full.</summary>
    public static bool IsFileError(Exception error) => error is IOException or UnauthorizedAccessException;

    /// <summary>Runs a file operation, and retries it while another program has the file locked.</summary>
    /// <param name="work">
    /// A single step, either writing or renaming. Virus scanners check every newly written file, so rewriting the file before each attempt
    /// to rename it might never succeed.
    /// </param>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Waits for other programs on a background thread")]
    private static void Retry(Action work)
    {
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                work();
                return;
            }
            catch (Exception error) when (attempt < MaxAttempts && IsLocked(error)) { Thread.Sleep(retryDelay); }
        }
    }

    /// <summary>
    /// Whether an exception means that another program has locked the file. Only happens on Windows, where open files can't be replaced.
    /// </summary>
    private static bool IsLocked(Exception error) =>
        OperatingSystem.IsWindows() && (error is UnauthorizedAccessException || error.HResult is SharingViolation);

    /// <summary>Whether an exception means that the disk is full or that the user's quota is used up.</summary>
    private static bool IsDiskFull(IOException error) => error.HResult is
        28                                      // ENOSPC on Linux and macOS
        or 69                                   // EDQUOT on macOS
        or 122                                  // EDQUOT on Linux
        or unchecked((int)0x80070070)           // ERROR_DISK_FULL on Windows
        or unchecked((int)0x80070027);          // ERROR_HANDLE_DISK_FULL on Windows
}
