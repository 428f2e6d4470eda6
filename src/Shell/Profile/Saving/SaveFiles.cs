namespace Kelthorn.Profile;

/// <summary>
/// The two files of the profile. They are written in turn, so the last good one is never touched. Writing happens on other threads, one after the other:
/// a busy disk can take seconds, in which the picture must not stand still.
/// </summary>
/// <param name="folder">Where they lie.</param>
internal sealed class SaveFiles(string folder)
{
    /// <summary>By how much a file is newer than the other at least. Some disks count no finer.</summary>
    private static readonly TimeSpan step = TimeSpan.FromMilliseconds(10);

    private readonly string[] paths = [Path.Combine(folder, "data.dat"), Path.Combine(folder, "data2.dat")];

    /// <summary>Which was read or written last.</summary>
    private int current;

    /// <summary>The write that was asked for last.</summary>
    public Task LastWrite { get; private set; } = Task.CompletedTask;

    /// <summary>Those that are there, the newer one first. The one that was taken last counts as read, and is not the next to be replaced.</summary>
    public IEnumerable<string> NewestFirst()
    {
        int newer = File.GetLastWriteTimeUtc(paths[0]) > File.GetLastWriteTimeUtc(paths[1]) ? 0 : 1;
        foreach (int index in (int[])[newer, 1 - newer])
        {
            if (!File.Exists(paths[index])) continue;
            current = index;
            yield return paths[index];
        }
    }

    /// <summary>Keeps a file that can't be read: a later version, or somebody who helps, may make something of it.</summary>
    /// <returns>Its new name.</returns>
    public static string SetAside(string path)
    {
        string kept = $"{path}.{DateTime.UtcNow:yyyyMMdd-HHmmss}.unreadable";
        File.Move(path, kept, overwrite: true);
        return kept;
    }

    /// <summary>Replaces the older file. The task ends when the profile is safe.</summary>
    public Task Write(byte[] content) =>
        LastWrite = LastWrite.ContinueWith(_ => WriteNext(content), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);

    private void WriteNext(byte[] content)
    {
        int next = 1 - current;
        // The newer file is found by its time, also after the machine's clock was set back.
        var (now, former) = (DateTime.UtcNow, File.GetLastWriteTimeUtc(paths[current]));
        SafeFile.Write(paths[next], SaveEnvelope.Wrap(content), now > former + step ? now : former + step);
        current = next;
    }
}
