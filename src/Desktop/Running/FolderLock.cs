using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// Exclusive lock on the player's data folder, because two running instances of the game would overwrite each other's progress. If a second
/// instance is started on the same folder, it brings the first one to the front and exits. The system releases the lock when the process
/// ends, even after a crash.
/// </summary>
internal sealed partial class FolderLock : IDisposable
{
    private const int AnyProcess = -1;

    private static readonly TimeSpan answerTimeout = TimeSpan.FromSeconds(3), pollInterval = TimeSpan.FromMilliseconds(50);

    private readonly FileStream lockFile;
    private readonly string requestFile;

    private FolderLock(string folder, FileStream lockFile)
    {
        this.lockFile = lockFile;
        requestFile = GetRequestFile(folder);

        // Check that the folder is writable, and remove any request left over from an earlier run. The file is deleted as it is closed,
        // because a virus scanner on Windows could block a separate deletion.
        new FileStream(requestFile, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, 1, FileOptions.DeleteOnClose).Dispose();
    }

    /// <summary>Whether a second instance of the game is waiting for this one to come to the front.</summary>
    public bool IsFocusRequested => File.Exists(requestFile);

    /// <summary>
    /// Locks a folder, and creates it if necessary. If another instance of the game has locked it, asks that instance to come to the front.
    /// </summary>
    /// <returns>The lock, or null if the other instance has come to the front.</returns>
    /// <exception cref="StartException">The other instance didn't respond, or the folder isn't writable.</exception>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "No frames run yet, so waiting doesn't hold them up")]
    public static FolderLock? Open(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            if (TryLock(folder) is { } free) return free;

            // On Windows, only the process that the player has just started can hand over the focus.
            if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(AnyProcess);

            // The other instance deletes this request once its window is in front. It may also be shutting down, so keep trying to lock the
            // folder.
            File.WriteAllBytes(GetRequestFile(folder), []);
            for (var left = answerTimeout; left > TimeSpan.Zero; left -= pollInterval)
            {
                Thread.Sleep(pollInterval);
                if (!File.Exists(GetRequestFile(folder))) return null;
                if (TryLock(folder) is { } freed) return freed;
            }
            File.Delete(GetRequestFile(folder));
        }
        catch (Exception error) when (SafeFile.IsFileError(error)) { throw new StartException("lbl_start_folder", folder, error); }
        throw new StartException("lbl_start_twice", folder);
    }

    /// <summary>
    /// Tells the waiting second instance of the game that this window is now in front. If the request file can't be deleted, the host tries
    /// again next frame.
    /// </summary>
    public void ConfirmFocus()
    {
        try { File.Delete(requestFile); }
        catch (Exception error) when (SafeFile.IsFileError(error)) { }
    }

    public void Dispose() => lockFile.Dispose();

    private static string GetRequestFile(string folder) => Path.Combine(folder, "call");

    /// <summary>Tries to lock a folder. Returns null if another process is using the lock file or the request file.</summary>
    private static FolderLock? TryLock(string folder)
    {
        FileStream? lockFile = null;
        try { return new(folder, lockFile = new(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None)); }
        catch (IOException error) when (IsFileInUse(error))
        {
            // A virus scanner may be using the request file. Release the lock so that the next attempt can take it.
            lockFile?.Dispose();
            return null;
        }
    }

    /// <summary>
    /// Whether the error means that another process is using the file. The error codes are those of Linux, macOS and Windows, in that
    /// order.
    /// </summary>
    private static bool IsFileInUse(IOException error) => error.HResult is 11 or 35 or unchecked((int)0x80070020);

    [LibraryImport("user32")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int AllowSetForegroundWindow(int process);
}
