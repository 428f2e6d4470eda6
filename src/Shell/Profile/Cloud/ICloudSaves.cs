namespace Kelthorn.Profile;

/// <summary>
/// Cloud storage for a copy of the player's profile. Every callback is guaranteed to run, on the main thread and possibly before the method
/// returns.
/// </summary>
public interface ICloudSaves
{
    bool IsAuthenticated { get; }

    /// <summary>Returns the ID of the player's cloud account, or null if the player isn't signed in.</summary>
    string? GetUserId();

    /// <summary>Signs the player in to their cloud account.</summary>
    /// <param name="isSilent">Whether to sign in without showing any UI.</param>
    /// <param name="onSignedIn">Called with true if the player is now signed in, or false if the attempt failed.</param>
    void SignIn(bool isSilent, Action<bool> onSignedIn);

    /// <summary>Reads the cloud copy of the profile.</summary>
    /// <param name="onLoaded">
    /// Called with the saved data, an empty array if nothing has been saved yet, or null if the copy can't be read.
    /// </param>
    void LoadFromCloud(Action<byte[]?> onLoaded);

    /// <summary>
    /// Replaces the cloud copy of the profile, unless another machine has changed it since this one last read or wrote it.
    /// </summary>
    /// <param name="data">The encoded profile.</param>
    /// <param name="onSaved">Called with the result.</param>
    /// <returns>
    /// A task that completes when the copy has been written. Unlike the callback, it completes even if the game loop has stopped.
    /// </returns>
    Task SaveToCloud(byte[] data, Action<CloudWriteResult> onSaved);
}
