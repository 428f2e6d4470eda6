using System.Collections.Concurrent;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Manages the profile's two save files. Each save replaces the older file, so the most recent good save is never touched. Files are
/// written one at a time on background threads, because a busy disk can take seconds and must not freeze the game.
/// </summary>
/// <param name="folder">Folder that contains the save files.</param>
internal sealed class SaveFiles(string folder)
{
    /// <summary>
    /// Minimum difference between the last-modified times of the two files. Some file systems, such as those of USB sticks, only store
    /// these times with a resolution of two seconds.
    /// </summary>
    private static readonly TimeSpan minTimeDifference = TimeSpan.FromSeconds(2);

    /// <summary>File extension of archived profiles that were replaced automatically, without asking the player.</summary>
    private const string ReplacedExtension = "replaced";

    /// <summary>File extension of archived profiles that the player rejected. These files are never deleted.</summary>
    private const string UnchosenExtension = "unchosen";

    /// <summary>File extension of save files that can't be read.</summary>
    private const string UnreadableExtension = "unreadable";

    /// <summary>
    /// Maximum number of <see cref="ReplacedExtension"/> files to keep. Each switch between two machines creates one. Older files aren't
    /// needed, because their progress is either included in the profile that replaced them, or was given up by the player.
    /// </summary>
    private const int MaxReplacedFiles = 5;

    private readonly string[] paths = [Path.Combine(folder, "data.dat"), Path.Combine(folder, "data2.dat")];

    /// <summary>File operations that must succeed before the next save is written. Otherwise, a profile could be lost.</summary>
    private readonly ConcurrentQueue<Action> requiredActions = new();

    /// <summary>Index of the save file that was last read or written. The next save replaces the other one.</summary>
    private int currentIndex;

    public string Folder => folder;

    /// <summary>Task of the most recently queued file operation. It starts after all earlier ones have finished.</summary>
    public Task LastWrite { get; private set; } = Task.CompletedTask;

    /// <summary>
    /// Returns the paths of the existing save files, newest first. Stop enumerating once a file has been loaded. The next save keeps the
    /// last enumerated file and replaces the other one.
    /// </summary>
    public IEnumerable<string> NewestFirst()
    {
        int newer = File.GetLastWriteTimeUtc(paths[0]) > File.GetLastWriteTimeUtc(paths[1]) ? 0 : 1;
        foreach (int index in (int[])[newer, 1 - newer])
        {
            if (!Path.Exists(paths[index])) continue;
            currentIndex = index;
            yield return paths[index];
        }
    }

    /// <summary>
    /// Renames an unreadable save file so that it isn't overwritten. If this fails, nothing is saved until a later attempt succeeds.
    /// </summary>
    /// <returns>The new path, or the old one if the file couldn't be renamed yet.</returns>
    public string SetAside(string path)
    {
        try { return SafeFile.SetAside(path, UnreadableExtension); }
        catch (Exception error) when (SafeFile.IsFileError(error))
        {
            GameLogger.LogError(error.Message, LogChannel.Persistent);
            requiredActions.Enqueue(() => SafeFile.SetAside(path, UnreadableExtension));
            return path;
        }
    }

    /// <summary>Replaces the older save file. The task completes when the profile is safely on disk.</summary>
    public Task Write(byte[] content) => Enqueue(() => WriteNext(content));

    /// <summary>
    /// Archives a profile in a separate file when the game switches to another one. If this fails, nothing is saved until a later attempt
    /// succeeds.
    /// </summary>
    /// <param name="content">The encoded profile.</param>
    /// <param name="isRejectedByPlayer">Whether the player has rejected this profile. If so, the file is never deleted.</param>
    public void Archive(byte[] content, bool isRejectedByPlayer)
    {
        string archivePath = SafeFile.GetSetAsidePath(paths[0], isRejectedByPlayer ? UnchosenExtension : ReplacedExtension);
        requiredActions.Enqueue(() => SafeFile.Write(archivePath, SaveEnvelope.Wrap(content), SafeFile.Now));
        Enqueue(RunRequiredActions);
    }

    /// <summary>Queues an action to run on a background thread after all earlier ones, even if some of them fail.</summary>
    private Task Enqueue(Action work) =>
        LastWrite = LastWrite.ContinueWith(_ => work(), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);

    /// <summary>
    /// Runs the actions in <see cref="requiredActions"/>. If one fails, it stays in the queue, and the exception prevents the save.
    /// </summary>
    private void RunRequiredActions()
    {
        for (; requiredActions.TryPeek(out var action); requiredActions.TryDequeue(out _)) action();
    }

    private void WriteNext(byte[] content)
    {
        RunRequiredActions();
        var replacedFiles = Directory.GetFiles(folder, $"*.{ReplacedExtension}").OrderByDescending(File.GetLastWriteTimeUtc);
        foreach (string old in replacedFiles.Skip(MaxReplacedFiles)) TryDelete(old);

        // The newer file is identified by its last-modified time. Ensure that this is later than the other file's, even if the clock was
        // set back.
        int next = 1 - currentIndex;
        var now = SafeFile.Now;
        var earliest = File.GetLastWriteTimeUtc(paths[currentIndex]) + minTimeDifference;
        SafeFile.Write(paths[next], SaveEnvelope.Wrap(content), now > earliest ? now : earliest);
        currentIndex = next;
        GameLogger.Log($"{Path.GetFileName(paths[next])} was written.", LogChannel.Persistent);
    }

    /// <summary>
    /// Deletes a file if possible. Errors are ignored, because they must not prevent a save, and the next save tries again.
    /// </summary>
    private static void TryDelete(string path)
    {
        try { File.Delete(path); }
        catch (Exception error) when (SafeFile.IsFileError(error)) { }
    }
}
