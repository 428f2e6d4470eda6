using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using Kelthorn.App;
using Kelthorn.Engine;

namespace Kelthorn.Desktop;

/// <summary>
/// The folder with all that the player has. Two games that write there would undo each other's progress, so the first one has it alone until its process ends,
/// however that happens. A second one calls it to the front.
/// </summary>
internal sealed partial class FolderLock : IDisposable
{
    private const int Anybody = -1;

    private static readonly TimeSpan answerTime = TimeSpan.FromSeconds(3), pause = TimeSpan.FromMilliseconds(50);

    private readonly FileStream door;
    private readonly string call;

    private FolderLock(string folder, FileStream door)
    {
        (this.door, call) = (door, CallFileIn(folder));
        // Fails where nothing could be saved. It goes as it is closed: later a virus scanner may look at it, and on Windows nobody can delete it then.
        new FileStream(call, FileMode.Create, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, 1, FileOptions.DeleteOnClose).Dispose();
    }

    /// <summary>Another game was started and wants this one to be seen.</summary>
    public bool IsCalled => File.Exists(call);

    /// <returns>Null if another game has the folder and has come to the front.</returns>
    /// <exception cref="StartException">Another game has it and can't be brought to the front, or nothing can be written there.</exception>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "There is no picture yet")]
    public static FolderLock? Open(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            if (TryLock(folder) is { } free) return free;
            if (OperatingSystem.IsWindows()) AllowSetForegroundWindow(Anybody);     // only whom the player has just started may give the front away
            // The other one may just be closing. It takes the call away once its window is seen.
            File.WriteAllBytes(CallFileIn(folder), []);
            for (var left = answerTime; left > TimeSpan.Zero; left -= pause)
            {
                Thread.Sleep(pause);
                if (!File.Exists(CallFileIn(folder))) return null;
                if (TryLock(folder) is { } freed) return freed;
            }
            File.Delete(CallFileIn(folder));
        }
        catch (Exception error) when (SafeFile.IsRefused(error)) { throw new StartException("lbl_start_folder", folder, error); }
        throw new StartException("lbl_start_twice", folder);
    }

    /// <summary>The window is seen. As long as somebody looks at the call it stays, and is answered in the next frame.</summary>
    public void AnswerCall()
    {
        try { File.Delete(call); }
        catch (Exception error) when (SafeFile.IsRefused(error)) { }
    }

    public void Dispose() => door.Dispose();

    private static string CallFileIn(string folder) => Path.Combine(folder, "call");

    private static FolderLock? TryLock(string folder)
    {
        FileStream? door = null;
        try { return new(folder, door = new(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None)); }
        catch (IOException error) when (IsTaken(error))
        {
            door?.Dispose();                                    // a virus scanner looks at the call: the next attempt must find the door open
            return null;
        }
    }

    /// <summary>Linux, macOS, Windows.</summary>
    private static bool IsTaken(IOException error) => error.HResult is 11 or 35 or unchecked((int)0x80070020);

    [LibraryImport("user32")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.System32)]
    private static partial int AllowSetForegroundWindow(int process);
}
