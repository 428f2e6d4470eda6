namespace Kelthorn.Profile;

/// <summary>
/// Cloud storage for a copy of the player's profile. Each callback is certain to be called, on the main thread, either immediately or
/// later.
/// </summary>
public interface ICloudSaves
{
    bool IsAuthenticated { get; }

    /// <summary>Returns the account ID, or null if the player isn't signed in.</summary>
    string? GetUserId();

    /// <summary>Signs the player in.</summary>
    /// <param name="isSilent">Whether to sign in without showing anything to the player.</param>
    /// <param name="onSignedIn">Called afterwards. The argument is true if the player is signed in.</param>
    void SignIn(bool isSilent, Action<bool> onSignedIn);

    /// <summary>Reads the cloud copy.</summary>
    /// <param name="onLoaded">
    /// Called with the data. The array is empty if nothing has been saved yet, and null if the copy can't be read now.
    /// </param>
    void LoadFromCloud(Action<byte[]?> onLoaded);

    /// <summary>Replaces the cloud copy, unless another machine has changed it since this one last read or wrote it.</summary>
    /// <param name="data">The new copy.</param>
    /// <param name="onSaved">Called with the result.</param>
    /// <returns>A task that completes when the copy has been written, even if no more frames run.</returns>
    Task SaveToCloud(byte[] data, Action<CloudWriteResult> onSaved);
}
