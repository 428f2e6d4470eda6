namespace Kelthorn.Profile;

/// <summary>
/// Cloud storage for a copy of the player's profile. Every callback is guaranteed to be called, on the main thread, either immediately or
/// later.
/// </summary>
public interface ICloudSaves
{
    bool IsAuthenticated { get; }

    /// <summary>Returns the account ID, or null if the player isn't signed in.</summary>
    string? GetUserId();

    /// <summary>Signs the player in.</summary>
    /// <param name="isSilent">Whether to sign in without showing anything to the player.</param>
    /// <param name="onSignedIn">Called when the attempt has finished, with true if the player is signed in.</param>
    void SignIn(bool isSilent, Action<bool> onSignedIn);

    /// <summary>Reads the cloud copy.</summary>
    /// <param name="onLoaded">
    /// Called with the data. This is an empty array if nothing has been saved yet, or null if the copy can't be read.
    /// </param>
    void LoadFromCloud(Action<byte[]?> onLoaded);

    /// <summary>Replaces the cloud copy, unless another machine has changed it since this one last read or wrote it.</summary>
    /// <param name="data">The new copy.</param>
    /// <param name="onSaved">Called with the result.</param>
    /// <returns>
    /// A task that completes when the copy has been written. Unlike the callback, it doesn't need the game to run any more frames.
    /// </returns>
    Task SaveToCloud(byte[] data, Action<CloudWriteResult> onSaved);
}
