using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>Will read values that change without a new version; so far the game's own hold.</summary>
public sealed class RemoteConfigManager : StrictSingleton<RemoteConfigManager>, IInitializableSystem
{
    public string SystemName => "RemoteConfigManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
