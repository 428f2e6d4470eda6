using System.Collections;
using System.Text;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// A folder that the player's own cloud drive keeps in step between his machines. Whoever uses the same folder has the same account. Such a drive may have to
/// fetch a file first, so nothing is read or written on the main thread, and none of it is waited for too long.
/// </summary>
/// <param name="host">Runs the waiting.</param>
/// <param name="folder">Must be there already: a drive that isn't connected must not be taken for an empty one. Without a name nobody can sign in.</param>
internal sealed class FolderCloudSaves(Component host, string folder) : ICloudSaves
{
    private const float Timeout = 5;
    private const int MaxIdLength = 100;
    private static readonly TimeSpan openingTime = TimeSpan.FromSeconds(Timeout / 2);

    /// <summary>Who has waited too long for a slow drive may try again while the first attempt still goes on: there must be one account.</summary>
    private static readonly Lock signingIn = new();

    private Task lastWrite = Task.CompletedTask;
    private Task<string>? account;
    private string? userId;

    /// <summary>The copy as it was read or written here last.</summary>
    private volatile byte[]? known;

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
        if (account is not { IsCompleted: false }) account = Task.Run(ReadOrMakeAccount);           // a drive that hangs is asked once
        Await(account, id => onSignedIn((userId = id) is not null));
    }

    public void LoadFromCloud(Action<byte[]?> onLoaded) => Await(Task.Run(() => known = ReadCopy()), onLoaded);

    public Task SaveToCloud(byte[] data, Action<CloudWrite> onSaved)
    {
        var writing = lastWrite.ContinueWith(_ => Replace(data), CancellationToken.None, TaskContinuationOptions.None, TaskScheduler.Default);
        lastWrite = writing;
        Await(writing, isReplaced => onSaved(isReplaced switch { true => CloudWrite.Done, false => CloudWrite.Overtaken, null => CloudWrite.Failed }));
        return writing;
    }

    private string ReadOrMakeAccount()
    {
        lock (signingIn)
        {
            if (SafeFile.Read(AccountPath, openingTime) is null) SafeFile.Write(AccountPath, Encoding.ASCII.GetBytes($"{Guid.NewGuid():N}"), SafeFile.Now);
        }
        string id = Encoding.UTF8.GetString(SafeFile.Read(AccountPath, openingTime) ?? []).Trim();
        return id.Length is > 0 and < MaxIdLength ? id : throw new InvalidDataException($"{AccountPath} names no account.");
    }

    private byte[] ReadCopy() => SafeFile.Read(SavePath, openingTime) ?? [];

    private bool? Replace(byte[] data)
    {
        if (ReadCopy() is { Length: > 0 } present && !present.AsSpan().SequenceEqual(known)) return false;
        SafeFile.Write(SavePath, data, SafeFile.Now);
        known = data;
        return true;
    }

    /// <param name="work">Runs on another thread.</param>
    /// <param name="onDone">Gets its result; nothing if it fails or takes too long.</param>
    private void Await<T>(Task<T> work, Action<T?> onDone)
    {
        host.StartRoutine(Wait());

        IEnumerator Wait()
        {
            for (double end = Time.UnscaledNow + Timeout; !work.IsCompleted && Time.UnscaledNow < end;) yield return null;
            if (!work.IsCompletedSuccessfully) GameLogger.LogError(work.Exception?.InnerException?.Message ?? "The cloud's folder doesn't answer.", LogChannel.Cloud);
            onDone(work.IsCompletedSuccessfully ? work.Result : default);
        }
    }
}
