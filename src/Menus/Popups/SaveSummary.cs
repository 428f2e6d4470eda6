using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Menus;

/// <summary>Summary of a saved profile, shown to help players recognise it.</summary>
/// <param name="IsCloud">Whether this is the profile in the backup rather than the one on this device.</param>
/// <param name="SaveTime">When the profile was saved.</param>
/// <param name="Level">The player's level.</param>
/// <param name="ExpInLevel">Experience gained since the player reached the current level.</param>
/// <param name="ExpForLevel">Total experience needed to get from the current level to the next.</param>
/// <param name="Coins">Number of coins.</param>
/// <param name="Gems">Number of gems.</param>
/// <param name="Dust">Amount of dust.</param>
internal sealed record SaveSummary(bool IsCloud, DateTime SaveTime, int Level, int ExpInLevel, int ExpForLevel, int Coins, int Gems, int Dust)
{
    /// <summary>Placeholder for <see cref="ExpForLevel"/> if there is no next level.</summary>
    private const int ExpAfterLastLevel = 100;

    /// <summary>Whether there is a level after the current one.</summary>
    public bool HasNextLevel { get; private init; }

    /// <summary>Formats a save time as a date and time in the player's time zone.</summary>
    public static string FormatTime(DateTime saveTime) => saveTime.ToLocalTime().ToString("dd.MM.yyyy HH:mm:ss", Typefaces.Culture);

    public static SaveSummary Of(ProfileData profile, bool isCloud)
    {
        var levels = ConfigProvider.GetLevelExp();
        int level = profile.PlayerLevel, expAtLevel = ProfileManager.GetTotalExpForLevel(level);
        int expForNext = level < levels.Count ? levels[level] : 0;
        int Amount(ResourceType type) => profile.ResourcesValue.GetValueOrDefault(type);
        return new(
            isCloud, profile.SaveTime, level, Math.Max(0, profile.PlayerExp - expAtLevel), expForNext > 0 ? expForNext : ExpAfterLastLevel,
            Amount(ResourceType.Coins), Amount(ResourceType.Gems), Amount(ResourceType.Dust))
        {
            HasNextLevel = level < levels.Count,
        };
    }
}
