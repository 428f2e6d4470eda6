using Kelthorn.App;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>Provides the game's current seasonal theme, including backgrounds, menu music and a free reward for every player.</summary>
public sealed class EnvironmentManager : StrictSingleton<EnvironmentManager>
{
    /// <summary>Sound name of the menu music. In some seasons, a different track plays under this name.</summary>
    public const string MenuTheme = "MainMenuTheme";

    private EnvironmentConfig current = null!;

    /// <summary>The current theme. Outside seasonal events, this is the first one in the settings.</summary>
    public static EnvironmentConfig Current => Exists ? Instance.current : Environments[0];

    /// <summary>Date used to determine the season: <see cref="DateOverride"/> if set, or else the current date.</summary>
    public static DateTime Now => DateOverride ?? TimeManager.Now;

    /// <summary>Fixed date to use instead of the current one. Keeps screenshots and tests independent of the season.</summary>
    public static DateTime? DateOverride { get; set; }

    private static IReadOnlyList<EnvironmentConfig> Environments => SettingsProvider.GetInGameEventSettings().Environments;

    public static EnvironmentConfig? GetEnvironmentConfig(string name) => Environments.FirstOrDefault(look => look.Id == name);

    /// <summary>
    /// Switches to a seasonal theme. Content that has already been created and music that is already playing don't change.
    /// </summary>
    public void Apply(EnvironmentConfig config)
    {
        current = config;
        if (SoundsMap.Exists) SoundsMap.I.SetClip(MenuTheme, config.MainMenuAudioClip);
    }

    /// <summary>
    /// Whether the current theme has a free reward that the player hasn't claimed yet. Until they do, special offers don't open
    /// automatically.
    /// </summary>
    public bool HasFreeReward() => current.FreeRewardPopup?.Items.All(static item => !item.IsOwned()) == true;

    protected override void OnInit()
    {
        Object.MakePersistent();
        current = Environments[0];
    }
}
