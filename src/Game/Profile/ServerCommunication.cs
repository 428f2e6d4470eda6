using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Will talk to the profile and flag server; so far there is none.</summary>
public sealed class ServerCommunication : SingleBehaviour<ServerCommunication>, IInitializableSystem
{
    public string SystemName => "ServerCommunication";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void Construct() { }

    protected override void CleanUp() { }
}
