using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Rewards;

namespace Kelthorn.Menus;

/// <summary>What a player recognises a profile by.</summary>
/// <param name="ExpInLevel">Experience since the level was reached.</param>
/// <param name="ExpForLevel">What the next level takes.</param>
internal sealed record SaveSummary(bool IsCloud, DateTime SaveTime, int Level, int ExpInLevel, int ExpForLevel, int Coins, int Gems, int Dust)
{
    /// <summary>Beyond the last level of the table.</summary>
    private const int UnknownLevel = 100;

    /// <summary>Whether there is a next level.</summary>
    public bool IsLevelKnown { get; private init; }

    /// <summary>When a game was saved, as the player reads it.</summary>
    public static string Write(DateTime saved) => saved.ToLocalTime().ToString("dd.MM.yyyy HH:mm:ss", Typefaces.Culture);

    public static SaveSummary Of(ProfileData profile, bool isCloud)
    {
        var levels = ConfigProvider.GetLevelExp();
        int level = profile.PlayerLevel, reached = ProfileManager.GetTotalExpForLevel(level);
        int next = level < levels.Count ? levels[level] : 0;
        int Amount(ResourceType type) => profile.ResourcesValue.GetValueOrDefault(type);
        return new(
            isCloud, profile.SaveTime, level, Math.Max(0, profile.PlayerExp - reached), next > 0 ? next : UnknownLevel,
            Amount(ResourceType.Coins), Amount(ResourceType.Gems), Amount(ResourceType.Dust))
        {
            IsLevelKnown = level < levels.Count,
        };
    }
}
