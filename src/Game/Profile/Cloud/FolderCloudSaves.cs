using System.Collections;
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
    private const float Patience = 5;
    private readonly Lock writing = new();
    private string? userId;

    public bool IsAuthenticated => userId is not null;

    private string SavePath => Path.Combine(folder, SaveDataTransfer.CloudFileName);

    private string AccountPath => Path.Combine(folder, "account");

    public string? GetUserId() => userId;

    public void SignIn(bool isSilent, Action<bool> onSignedIn)
    {
        if (folder == "") onSignedIn(false);
        else host.StartRoutine(Run(ReadOrMakeAccount, id => onSignedIn((userId = id) is not null)));
    }

    public void LoadFromCloud(Action<byte[]?> onLoaded) => host.StartRoutine(Run(() => File.Exists(SavePath) ? File.ReadAllBytes(SavePath) : [], onLoaded));

    public void SaveToCloud(byte[] data, Action<bool> onSaved) => host.StartRoutine(Run(() => Write(SavePath, data), written => onSaved(written is not null)));

    private string ReadOrMakeAccount()
    {
        if (!File.Exists(AccountPath)) Write(AccountPath, Guid.NewGuid().ToString("N").Select(letter => (byte)letter).ToArray());
        return File.ReadAllText(AccountPath).Trim() is { Length: > 0 } id ? id : throw new InvalidDataException($"{AccountPath} is empty.");
    }

    private string Write(string path, byte[] data)
    {
        lock (writing) SafeFile.Write(path, data, DateTime.UtcNow);
        return path;
    }

    /// <param name="work">Done on another thread.</param>
    /// <param name="onDone">Gets its result; nothing if it fails or takes too long.</param>
    private static IEnumerator Run<T>(Func<T> work, Action<T?> onDone) where T : class
    {
        var task = Task.Run(work);
        for (double end = Time.UnscaledNow + Patience; !task.IsCompleted && Time.UnscaledNow < end;) yield return null;
        if (!task.IsCompletedSuccessfully) GameLogger.LogError(task.Exception?.InnerException?.Message ?? "The cloud's folder doesn't answer.", LogChannel.Cloud);
        onDone(task.IsCompletedSuccessfully ? task.Result : null);
    }
}
