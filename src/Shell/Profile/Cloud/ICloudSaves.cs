namespace Kelthorn.Profile;

/// <summary>A place that keeps one saved game for each account. Every answer comes on the main thread, at once or later, but it comes.</summary>
public interface ICloudSaves
{
    bool IsAuthenticated { get; }

    /// <summary>The account's id; nothing while signed out.</summary>
    string? GetUserId();

    /// <param name="isSilent">Nothing may be shown to the player.</param>
    /// <param name="onSignedIn">Whether it has worked.</param>
    void SignIn(bool isSilent, Action<bool> onSignedIn);

    /// <param name="onLoaded">Gets what <see cref="SaveToCloud"/> was given last: no bytes if that never was, nothing if it can't be read now.</param>
    void LoadFromCloud(Action<byte[]?> onLoaded);

    /// <param name="data">Takes the place of what was there, if that is what was read or written here last.</param>
    /// <param name="onSaved">Whether it has.</param>
    /// <returns>Ends with the writing, also when no frame comes any more.</returns>
    Task SaveToCloud(byte[] data, Action<CloudWrite> onSaved);
}
