using System.Collections.Concurrent;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// The two files of the profile. They are written in turn, so the last good one is never touched. Writing happens on other threads, one after the other:
/// a busy disk can take seconds, in which the picture must not stand still.
/// </summary>
/// <param name="folder">Where they lie.</param>
internal sealed class SaveFiles(string folder)
{
    /// <summary>By how much a file is newer than the other at least: memory sticks count no finer.</summary>
    private static readonly TimeSpan step = TimeSpan.FromSeconds(2);

    private const string Replaced = "replaced", Unchosen = "unchosen", Unreadable = "unreadable";

    /// <summary>Whoever plays at two machines in turn leaves one each time. What is in them is in the game that took their place, too, or the player has given it up.</summary>
    private const int MaxReplacedFiles = 5;

    private readonly string[] paths = [Path.Combine(folder, "data.dat"), Path.Combine(folder, "data2.dat")];

    /// <summary>What has to work before anything is written again, lest something be lost.</summary>
    private readonly ConcurrentQueue<Action> duties = new();

    /// <summary>Which was read or written last.</summary>
    private int current;

    public string Folder => folder;

    /// <summary>The write that was asked for last.</summary>
    public Task LastWrite { get; private set; } = Task.CompletedTask;

    /// <summary>Those that are there, the newer one first. The one that was taken last counts as read, and is not the next to be replaced.</summary>
    public IEnumerable<string> NewestFirst()
    {
        int newer = File.GetLastWriteTimeUtc(paths[0]) > File.GetLastWriteTimeUtc(paths[1]) ? 0 : 1;
        foreach (int index in (int[])[newer, 1 - newer])
        {
            if (!Path.Exists(paths[index])) continue;
            current = index;
            yield return paths[index];
        }
    }

    /// <summary>Keeps a file that can't be read. If that fails now, nothing is written before it has worked.</summary>
    /// <returns>Its new name, or the old one.</returns>
    public string SetAside(string path)
    {
        try { return SafeFile.SetAside(path, Unreadable); }
        catch (Exception error) when (SafeFile.IsRefused(error))
        {
            GameLogger.LogError(error.Message, LogChannel.Persistent);
            duties.Enqueue(() => SafeFile.SetAside(path, Unreadable));
            return path;
        }
    }

    /// <summary>Replaces the older file. The task ends when the profile is safe.</summary>
    public Task Write(byte[] content) => Then(() => WriteNext(content));

    /// <summary>Keeps a profile beside the one that is played instead: at once, or else before anything is written again.</summary>
    /// <param name="isChosenAgainst">It has something that the other one lacks, so it stays for good.</param>
    public void Keep(byte[] content, bool isChosenAgainst)
    {
        string kept = SafeFile.NameAside(paths[0], isChosenAgainst ? Unchosen : Replaced);
        duties.Enqueue(() => SafeFile.Write(kept, SaveEnvelope.Wrap(content), SafeFile.Now));
        Then(DoDuties);
    }

    private Task Then(Action work) =>
        LastWrite = LastWrite.ContinueWith(_ => work(), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);

    private void DoDuties()
    {
        for (; duties.TryPeek(out var duty); duties.TryDequeue(out _)) duty();
    }

    private void WriteNext(byte[] content)
    {
        DoDuties();
        foreach (string old in Directory.GetFiles(folder, $"*.{Replaced}").OrderByDescending(File.GetLastWriteTimeUtc).Skip(MaxReplacedFiles)) TryDelete(old);
        int next = 1 - current;
        // The newer file is found by its time, also after the machine's clock was set back.
        var (now, former) = (SafeFile.Now, File.GetLastWriteTimeUtc(paths[current]));
        SafeFile.Write(paths[next], SaveEnvelope.Wrap(content), now > former + step ? now : former + step);
        current = next;
        GameLogger.Log($"{Path.GetFileName(paths[next])} is written.", LogChannel.Persistent);
    }

    /// <summary>One that somebody else looks at goes another time: it must not cost a save.</summary>
    private static void TryDelete(string path)
    {
        try { File.Delete(path); }
        catch (Exception error) when (SafeFile.IsRefused(error)) { }
    }
}
