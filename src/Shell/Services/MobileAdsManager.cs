using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Will show adverts; so far there are none.</summary>
public sealed class MobileAdsManager : StrictSingleton<MobileAdsManager>, IInitializableSystem
{
    public event Action? AdShowStarted { add { } remove { } }

    public event Action? AdShowEnded { add { } remove { } }

    public string SystemName => "MobileAdsManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
