using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;

namespace Kelthorn.Services;

/// <summary>Will ask for the player's consent; so far nothing is collected that needs it.</summary>
public sealed class GDPRManager : IInitializableSystem
{
    public string SystemName => "GDPRManager";

    public bool IsInitialized { get; private set; }

    public void Initialize() => AcceptPolicy();

    private void AcceptPolicy()
    {
        IsInitialized = true;
        Stage.Current.Platform.FrameRate = ProfileManager.Profile.TargetFPS;
    }
}
