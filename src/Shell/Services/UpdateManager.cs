using Kelthorn.App;

namespace Kelthorn.Services;

/// <summary>Will look for a newer version of the game; so far none is ever needed.</summary>
public sealed class UpdateManager : IInitializableSystem
{
    public string SystemName => "UpdateManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;
}
