using Kelthorn.App;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Knows how the game is dressed for the season: the camp, the menus' tune, the arrows, and a present for everybody.</summary>
public sealed class EnvironmentManager : StrictSingleton<EnvironmentManager>
{
    /// <summary>The menus' tune; in some seasons it is another one.</summary>
    public const string MenuTheme = "MainMenuTheme";

    private EnvironmentConfig current = null!;

    /// <summary>How the game looks now.</summary>
    public static EnvironmentConfig Current => Exists ? Instance.current : Environments[0];

    /// <summary>The time of the year.</summary>
    public static DateTime Now => Day ?? TimeManager.Now;

    /// <summary>Pictures and tests are the same all the year: they say which day it is.</summary>
    public static DateTime? Day { get; set; }

    private static IReadOnlyList<EnvironmentConfig> Environments => SettingsProvider.GetInGameEventSettings().Environments;

    public static EnvironmentConfig? GetEnvironmentConfig(string name) => Environments.FirstOrDefault(look => look.Id == name);

    /// <summary>For all pages and battles that are built from now on.</summary>
    public void Apply(EnvironmentConfig config)
    {
        current = config;
        if (SoundsMap.Exists) SoundsMap.I.SetClip(MenuTheme, config.MainMenuAudioClip);
    }

    /// <summary>There is a present that the player hasn't got yet. Offers wait for it.</summary>
    public bool HasFreeReward() => current.FreeRewardPopup?.Items.All(static item => !item.IsOwned()) == true;

    protected override void OnInit()
    {
        Object.Keep();
        current = Environments[0];
    }
}
