using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Will run the seasons; so far there is none.</summary>
public sealed class BattlePassManager : StrictSingleton<BattlePassManager>, IInitializableSystem
{
    public string SystemName => "BattlePassManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    /// <summary>Shows what a new season brings, once.</summary>
    public void PlayPreview(bool openBpScreen, float delay) { }

    protected override void OnInit() => Object.Keep();
}
