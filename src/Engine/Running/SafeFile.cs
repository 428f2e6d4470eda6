using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;

namespace Kelthorn.Engine;

/// <summary>
/// Reads and replaces the player's files. A virus scanner, a backup or a cloud drive may hold one for a moment; that is no fault of the file, so both are
/// tried again for a while. Call it on another thread where the picture must not stand still.
/// </summary>
public static class SafeFile
{
    /// <summary>Part of an error's text when there is no room left.</summary>
    public const string DiskFull = "Disk full";

    private const int MaxAttempts = 20;

    /// <summary>No file of a player comes near it.</summary>
    private const int MaxBytes = 16 * 1024 * 1024;

    private static readonly TimeSpan pause = TimeSpan.FromMilliseconds(50);

    /// <summary>What the machine's clock says: files are told apart by it.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "Other programs date their files by this clock, too")]
    public static DateTime Now => DateTime.UtcNow;

    /// <summary>All bytes of a file; null if there is none. Of one that is too large to be a player's only the first, which nobody takes for the whole.</summary>
    /// <param name="path">Of the file.</param>
    /// <param name="patience">How long to try while it can't be opened.</param>
    /// <exception cref="IOException">It can't be opened; so does <see cref="UnauthorizedAccessException"/>.</exception>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "It waits for other programs, on another thread")]
    public static byte[]? Read(string path, TimeSpan patience)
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
            catch (Exception error) when (IsRefused(error) && Stopwatch.GetElapsedTime(start) < patience) { Thread.Sleep(pause); }
        }
    }

    /// <summary>
    /// Replaces a file in one step: whenever the program or the machine dies, there is the former file or the new one, whole. Returns when the disk has it.
    /// </summary>
    /// <param name="time">Becomes the file's time of last change.</param>
    public static void Write(string path, byte[] bytes, DateTime time)
    {
        string fresh = $"{path}.new";
        try
        {
            Retry(() =>
            {
                using var file = File.OpenHandle(fresh, FileMode.Create, FileAccess.Write);
                RandomAccess.Write(file, bytes, 0);
                File.SetLastWriteTimeUtc(file, time);
                RandomAccess.FlushToDisk(file);
            });
            Retry(() => File.Move(fresh, path, overwrite: true));
            // Once more, for the new name: without that a power failure could bring back the former file.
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

    /// <summary>As <see cref="Write"/>, but without waiting for the disk: for what is written often and can be missed.</summary>
    public static void WriteQuickly(string path, string text)
    {
        string fresh = $"{path}.new";
        Retry(() => File.WriteAllText(fresh, text));
        Retry(() => File.Move(fresh, path, overwrite: true));
    }

    /// <summary>Keeps a file under another name, because it must not be replaced: a later version, or somebody who helps, may make something of it.</summary>
    /// <param name="path">Of the file.</param>
    /// <param name="why">Becomes the name's ending.</param>
    /// <returns>Its new name.</returns>
    public static string SetAside(string path, string why)
    {
        string kept = NameAside(path, why);
        Retry(() => File.Move(path, kept, overwrite: true));
        return kept;
    }

    /// <inheritdoc cref="SetAside"/>
    public static string NameAside(string path, string why) => $"{path}.{Now:yyyyMMdd-HHmmss}.{why}";

    /// <summary>Removes a folder with all that is in it, though somebody may still write there.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "It waits for a save that is on its way")]
    public static void RemoveFolder(string folder)
    {
        for (int attempt = 1; Directory.Exists(folder); attempt++)
            try { Directory.Delete(folder, recursive: true); }
            catch (IOException) when (attempt < MaxAttempts) { Thread.Sleep(pause); }
    }

    /// <summary>The system doesn't let the program at a file.</summary>
    public static bool IsRefused(Exception error) => error is IOException or UnauthorizedAccessException;

    /// <param name="work">A single step: a virus scanner looks anew at what is written anew, and would never be done.</param>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "It waits for other programs, on another thread")]
    private static void Retry(Action work)
    {
        for (int attempt = 1; ; attempt++)
        {
            try
            {
                work();
                return;
            }
            catch (Exception error) when (attempt < MaxAttempts && IsHeld(error)) { Thread.Sleep(pause); }
        }
    }

    /// <summary>On Windows nobody can replace a file that somebody else looks at.</summary>
    private static bool IsHeld(Exception error) =>
        OperatingSystem.IsWindows() && (error is UnauthorizedAccessException || error.HResult is unchecked((int)0x80070020));

    /// <summary>No room on the disk or for this user: on Linux and macOS the system's own numbers, on Windows those of its errors.</summary>
    private static bool IsDiskFull(IOException error) => error.HResult is 28 or 69 or 122 or unchecked((int)0x80070070) or unchecked((int)0x80070027);
}
