using System.Collections;
using System.Text;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Stores the cloud copy of the profile in a folder that the player's own cloud drive synchronises between machines. All machines using the
/// same folder share an account. The drive may have to download a file first, so files are only accessed on background threads and with a
/// timeout.
/// </summary>
/// <param name="host">Component that runs the coroutines waiting for file operations.</param>
/// <param name="folder">
/// Path of the folder. It must already exist, because a disconnected drive must not be mistaken for an empty one. Pass an empty string if
/// the player hasn't chosen a folder; signing in then fails.
/// </param>
internal sealed class FolderCloudSaves(Component host, string folder) : ICloudSaves
{
    /// <summary>Maximum time to wait for a file operation on the cloud drive, in seconds.</summary>
    private const float Timeout = 5;

    private const int MaxIdLength = 100;

    /// <summary>How long to keep retrying if a file can't be opened.</summary>
    private static readonly TimeSpan fileTimeout = TimeSpan.FromSeconds(Timeout / 2);

    /// <summary>
    /// Held while the account file is checked and created. Otherwise, a second attempt to sign in could create another account while the
    /// first one is still waiting for a slow drive.
    /// </summary>
    private static readonly Lock signInLock = new();

    private Task lastWrite = Task.CompletedTask;

    /// <summary>Task that reads or creates the account ID, or null before the first attempt to sign in.</summary>
    private Task<string>? accountTask;
    private string? userId;

    /// <summary>Contents of the cloud copy when this machine last read or wrote it.</summary>
    private volatile byte[]? lastKnownCopy;

    public bool IsAuthenticated => userId is not null;

    private string SavePath => Path.Combine(folder, SaveDataTransfer.CloudFileName);

    private string AccountPath => Path.Combine(folder, "account");

    public string? GetUserId() => userId;

    public void SignIn(bool isSilent, Action<bool> onSignedIn)
    {
        if (folder == "")
        {
            onSignedIn(false);
            return;
        }

        // If an attempt is still running, wait for it instead of starting another one.
        if (accountTask is not { IsCompleted: false }) accountTask = Task.Run(ReadOrCreateAccount);
        Await(accountTask, id =>
        {
            userId = id;
            onSignedIn(id is not null);
        });
    }

    public void LoadFromCloud(Action<byte[]?> onLoaded) => Await(RunAfterLastWrite(ReadCopy), copy =>
    {
        lastKnownCopy = copy ?? lastKnownCopy;              // a copy that arrives after the timeout stays unknown
        onLoaded(copy);
    });

    public Task SaveToCloud(byte[] data, Action<CloudWriteResult> onSaved)
    {
        var writing = RunAfterLastWrite(() => TryReplaceCopy(data));
        lastWrite = writing;
        Await(writing, isReplaced => onSaved(isReplaced switch
        {
            true => CloudWriteResult.Done,
            false => CloudWriteResult.Overtaken,
            null => CloudWriteResult.Failed,
        }));
        return writing;
    }

    /// <summary>Returns the account ID stored in the folder, or creates one if there is none.</summary>
    private string ReadOrCreateAccount()
    {
        lock (signInLock)
        {
            if (SafeFile.Read(AccountPath, fileTimeout) is null)
            {
                SafeFile.Write(AccountPath, Encoding.ASCII.GetBytes($"{Guid.NewGuid():N}"), SafeFile.Now);
            }
        }
        string id = Encoding.UTF8.GetString(SafeFile.Read(AccountPath, fileTimeout) ?? []).Trim();
        return id.Length is > 0 and < MaxIdLength ? id : throw new InvalidDataException($"{AccountPath} doesn't contain an account ID.");
    }

    /// <summary>
    /// Runs a file operation on a background thread after all earlier writes. Reading the copy must wait for them, too: a write that is
    /// still waiting for a slow drive would otherwise replace the copy that has just become known.
    /// </summary>
    private Task<T> RunAfterLastWrite<T>(Func<T> work) =>
        lastWrite.ContinueWith(_ => work(), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);

    /// <summary>Returns the contents of the cloud copy, or an empty array if there is none.</summary>
    private byte[] ReadCopy() => SafeFile.Read(SavePath, fileTimeout) ?? [];

    /// <summary>
    /// Replaces the cloud copy, unless another machine has changed it. Returns whether it was replaced. Never returns null; the type is
    /// only nullable because <see cref="Await"/> reports errors as null.
    /// </summary>
    private bool? TryReplaceCopy(byte[] data)
    {
        if (ReadCopy() is { Length: > 0 } present && !present.AsSpan().SequenceEqual(lastKnownCopy)) return false;
        SafeFile.Write(SavePath, data, SafeFile.Now);
        lastKnownCopy = data;
        return true;
    }

    /// <summary>Waits for a background task without blocking the main thread.</summary>
    /// <param name="work">The background task.</param>
    /// <param name="onDone">Called with the result, or with null if the task failed or took too long.</param>
    private void Await<T>(Task<T> work, Action<T?> onDone)
    {
        host.StartRoutine(Wait());

        IEnumerator Wait()
        {
            for (double end = Time.UnscaledNow + Timeout; !work.IsCompleted && Time.UnscaledNow < end;) yield return null;
            if (!work.IsCompletedSuccessfully)
            {
                GameLogger.LogError(work.Exception?.InnerException?.Message ?? "The cloud's folder doesn't answer.", LogChannel.Cloud);
            }
            onDone(work.IsCompletedSuccessfully ? work.Result : default);
        }
    }
}
