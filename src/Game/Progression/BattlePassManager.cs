using Kelthorn.App;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Will run the seasons; so far there is none.</summary>
public sealed class BattlePassManager : StrictSingleton<BattlePassManager>, IInitializableSystem
{
    public string SystemName => "BattlePassManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;

    protected override void OnInit() => Object.Keep();
}
