using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Rewards;

/// <summary>Will make the pictures of all chests; so far there are no chests.</summary>
public sealed class ChestTextureGenerator : StrictSingleton<ChestTextureGenerator>, IInitializableSystem
{
    public string SystemName => "ChestTextureGenerator";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
