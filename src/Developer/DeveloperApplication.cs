using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Developer;

/// <summary>Wraps the game and adds the developer tools, such as the console and the test battles.</summary>
public sealed class DeveloperApplication(IApplication game) : IApplication
{
    public bool IsFirstPageShown => game.IsFirstPageShown;

    public void Start()
    {
        AppState.IsForDevelopers = true;
        MobileAdsManager.CreateIntegration = ClientSettings.Current.Adverts == "Stub" ? static manager => manager.Add<AdsStubIntegration>() : null;
        game.Start();
        DebugBattles.Register();
        Terminal.Create();
    }

    public Task Save() => game.Save();

    public void Mix(Span<float> samples) => game.Mix(samples);
}
