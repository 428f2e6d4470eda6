using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Rewards;

/// <summary>The player's unopened chests, and their progress towards milestone rewards for buying chests.</summary>
public sealed class ChestProfile
{
    /// <summary>Saved data of each chest type. Entries are created on first use.</summary>
    public Dictionary<ChestType, ChestSaveData> Chests { get; set; } = [];

    /// <summary>Whether to offer the player an exchange for keys and chests left over from an old version of the game.</summary>
    public bool IsKeyExchange { get; set; }

    private static Dictionary<ChestType, ChestSaveData> Owned => ProfileManager.Profile.ChestProfile.Chests;

    /// <summary>Returns the number of unopened chests of a type.</summary>
    public static int GetChestValue(ChestType type) => GetSaveData(type).Quantity;

    public static void SetChestValue(ChestType type, int amount)
    {
        GetSaveData(type).Quantity = amount;
        ProfileManager.NotifyChestsChanged();
    }

    public static void AddChestValue(ChestType type, int amount, ChestGainSource source)
    {
        AnalyticsAggregator.LogChestGained(type, amount, source);
        SetChestValue(type, Math.Max(0, GetChestValue(type) + amount));
    }

    public static void RemoveChest(ChestType type, int amount) => SetChestValue(type, Math.Max(0, GetChestValue(type) - amount));

    public static bool HasChests() => Owned.Values.Sum(static chest => chest.Quantity) != 0;

    /// <summary>Returns the types of the player's unopened chests, in the order of <see cref="Chests"/>.</summary>
    public static List<ChestType> GetAllPlayersChestTypes() => [.. Owned.Where(static chest => chest.Value.Quantity > 0).Select(static chest => chest.Key)];

    /// <summary>Returns the types of the player's unopened chests, followed by all other types that the shop sells.</summary>
    public static List<ChestType> GetAllAvailableChestTypes() =>
        [.. GetAllPlayersChestTypes().Union(GetAllSellingChestsSettings().Select(static chest => chest.Type))];

    /// <summary>Returns the settings of the player's unopened chests, ordered by their number of random cards, fewest first.</summary>
    public static ChestSettings[] GetAllPlayerChestsSettings() => [.. FindSettings(GetAllPlayersChestTypes()).OrderBy(static chest => chest.CardsNumber)];

    public static ChestSettings[] GetAllSellingChestsSettings() =>
        [.. SettingsProvider.GetChestSectionSettings().Chests.Select(static lot => lot.ChestSettings.Record)];

    public static ChestSettings[] GetAllAvailableChestSettings() => [.. FindSettings(GetAllAvailableChestTypes())];

    /// <summary>Counts newly bought chests towards the milestone rewards for their type.</summary>
    public static void AddMilestoneProgress(ChestType type, int value) =>
        ChangeMilestones(type, goals => goals with { CurrentProgress = goals.CurrentProgress + value });

    public static int GetMilestoneProgress(ChestType type) => GetSaveData(type).MilestoneProgressData.CurrentProgress;

    public static int GetReceivedGoals(ChestType type) => GetSaveData(type).MilestoneProgressData.RecivedGoals;

    /// <summary>Whether the player has reached a milestone whose reward hasn't been collected yet.</summary>
    /// <param name="type">Type of the chest.</param>
    /// <param name="achievedGoals">Number of milestones that the player has reached.</param>
    public static bool IsGoalAchieved(ChestType type, int achievedGoals) => GetReceivedGoals(type) < achievedGoals;

    public static void AddReceivedGoals(ChestType type, int value) => ChangeMilestones(type, goals => goals with { RecivedGoals = goals.RecivedGoals + value });

    public void SetDefaultData() => Chests = [];

    /// <summary>Removes chests that no longer exist in the game.</summary>
    public void NormalizeData()
    {
        var inGame = SettingsProvider.GetChestMainSettings().ChestsInGame.Select(chest => chest.Type).ToHashSet();
        Chests = Chests.Where(chest => inGame.Contains(chest.Key)).ToDictionary();
    }

    /// <summary>
    /// Migrates a profile from version 1 to 2. Keeps only the tutorial chests. The menu then offers the player an exchange for all other
    /// chests and the keys.
    /// </summary>
    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        var chests = profile.ChestProfile;
        chests.Chests = [];
        foreach (var (name, count) in profile.ChestValues ?? [])
        {
            var type = Enum.Parse<ChestType>(name, ignoreCase: true);
            if (type is ChestType.Chest_tutor or ChestType.Chest_tutor_lvlUP)
                chests.Chests[type] = new() { Quantity = count };
        }
        if (profile.IsStartResourcesReceived) chests.IsKeyExchange = true;
    }

    private static ChestSaveData GetSaveData(ChestType type)
    {
        if (!Owned.TryGetValue(type, out var chest)) Owned[type] = chest = new();
        return chest;
    }

    private static void ChangeMilestones(ChestType type, Func<MilestoneProgressData, MilestoneProgressData> change)
    {
        GetSaveData(type).MilestoneProgressData = change(GetSaveData(type).MilestoneProgressData);
        ProfileManager.NotifyChestsChanged();
    }

    private static IEnumerable<ChestSettings> FindSettings(IEnumerable<ChestType> types) =>
        types.Select(SettingsProvider.GetChestSettings).OfType<ChestSettings>();
}

public sealed class ChestSaveData
{
    public int Quantity { get; set; }

    public MilestoneProgressData MilestoneProgressData { get; set; }
}

/// <summary>Progress towards the milestone rewards for buying chests of one type.</summary>
/// <param name="CurrentProgress">Number of chests bought.</param>
/// <param name="RecivedGoals">Number of milestones whose reward has been collected.</param>
public readonly record struct MilestoneProgressData(int CurrentProgress, int RecivedGoals);
