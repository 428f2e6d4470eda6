using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Will keep a copy of the profile with the player's account; so far nobody is signed in.</summary>
public sealed class SaveDataTransfer : SingleBehaviour<SaveDataTransfer>, IInitializableSystem
{
    /// <summary>A sign-in waits for its answer.</summary>
    public static event Action? SignInStarted { add { } remove { } }

    /// <summary>Whether there was a copy, and whether it is played with now.</summary>
    public static event Action<bool, bool>? CloudSyncCompleted { add { } remove { } }

    public string SystemName => "SaveDataTransfer";

    public bool IsInitialized { get; private set; }

    public bool IsAuthenticated => false;

    public void ReloadFromCloud() { }

    public void Initialize() => IsInitialized = true;

    protected override void Construct() { }

    protected override void CleanUp() { }
}
