using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Shop;

/// <summary>Will find offers for the player; so far there are none.</summary>
public sealed class OfferManager : StrictSingleton<OfferManager>, IInitializableSystem
{
    public string SystemName => "OfferManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
