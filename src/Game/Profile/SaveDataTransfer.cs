using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Will keep a copy of the profile with the player's account; so far nobody is signed in.</summary>
public sealed class SaveDataTransfer : SingleBehaviour<SaveDataTransfer>, IInitializableSystem
{
    public string SystemName => "SaveDataTransfer";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void Construct() { }

    protected override void CleanUp() { }
}
