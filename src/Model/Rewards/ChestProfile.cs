using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Services;

namespace Kelthorn.Rewards;

/// <summary>The player's unopened chests. A kind has an entry once it has been asked for.</summary>
public sealed class ChestProfile
{
    public Dictionary<ChestType, ChestSaveData> Chests { get; set; } = [];

    /// <summary>Keys and chests of the old kind still wait to be exchanged.</summary>
    public bool IsKeyExchange { get; set; }

    private static Dictionary<ChestType, ChestSaveData> Owned => ProfileManager.Profile.ChestProfile.Chests;

    /// <summary>How many unopened ones the player has.</summary>
    public static int GetChestValue(ChestType type) => Get(type).Quantity;

    public static void SetChestValue(ChestType type, int amount)
    {
        Get(type).Quantity = amount;
        ProfileManager.NotifyChestsChanged();
    }

    public static void AddChestValue(ChestType type, int amount, ChestGainSource source)
    {
        AnalyticsAggregator.LogChestGained(type, amount, source);
        SetChestValue(type, Math.Max(0, GetChestValue(type) + amount));
    }

    public static void RemoveChest(ChestType type, int amount) => SetChestValue(type, Math.Max(0, GetChestValue(type) - amount));

    public static bool HasChests() => Owned.Values.Sum(static chest => chest.Quantity) != 0;

    /// <summary>In the order in which the player got to know them.</summary>
    public static List<ChestType> GetAllPlayersChestTypes() => [.. Owned.Where(static chest => chest.Value.Quantity > 0).Select(static chest => chest.Key)];

    /// <summary>The player's, then the others that the shop can sell.</summary>
    public static List<ChestType> GetAllAvailableChestTypes() => [.. GetAllPlayersChestTypes().Union(GetAllSellingChestsSettings().Select(static chest => chest.Type))];

    /// <summary>Those with the fewest cards first.</summary>
    public static ChestSettings[] GetAllPlayerChestsSettings() => [.. Find(GetAllPlayersChestTypes()).OrderBy(static chest => chest.CardsNumber)];

    public static ChestSettings[] GetAllSellingChestsSettings() =>
        [.. SettingsProvider.GetChestSectionSettings().Chests.Select(static lot => lot.ChestSettings.Record)];

    public static ChestSettings[] GetAllAvailableChestSettings() => [.. Find(GetAllAvailableChestTypes())];

    /// <param name="value">Chests that were bought.</param>
    public static void AddMilestoneProgress(ChestType type, int value) => Change(type, goals => goals with { CurrentProgress = goals.CurrentProgress + value });

    public static int GetMilestoneProgress(ChestType type) => Get(type).MilestoneProgressData.CurrentProgress;

    public static int GetReceivedGoals(ChestType type) => Get(type).MilestoneProgressData.RecivedGoals;

    /// <summary>Whether the reward of one of so many goals still waits.</summary>
    public static bool IsGoalAchieved(ChestType type, int achievedGoals) => GetReceivedGoals(type) < achievedGoals;

    public static void AddReceivedGoals(ChestType type, int value) => Change(type, goals => goals with { RecivedGoals = goals.RecivedGoals + value });

    public void SetDefaultData() => Chests = [];

    /// <summary>Forgets chests that the game no longer has.</summary>
    public void NormalizeData()
    {
        var inGame = SettingsProvider.GetChestMainSettings().ChestsInGame.Select(chest => chest.Type).ToHashSet();
        Chests = Chests.Where(chest => inGame.Contains(chest.Key)).ToDictionary();
    }

    /// <summary>Only the tutorial's chests stay as they are; for the others and for keys the player gets something else in the menu.</summary>
    public static void MigrateFrom_1_to_2(ProfileData profile)
    {
        var chests = profile.ChestProfile;
        chests.Chests = [];
        foreach (var (name, count) in profile.ChestValues ?? [])
        {
            var type = Enum.Parse<ChestType>(name, ignoreCase: true);
            if (type is ChestType.Chest_tutor or ChestType.Chest_tutor_lvlUP) chests.Chests[type] = new() { Quantity = count };
        }
        if (profile.IsStartResourcesReceived) chests.IsKeyExchange = true;
    }

    private static ChestSaveData Get(ChestType type)
    {
        if (!Owned.TryGetValue(type, out var chest)) Owned[type] = chest = new();
        return chest;
    }

    private static void Change(ChestType type, Func<MilestoneProgressData, MilestoneProgressData> change)
    {
        Get(type).MilestoneProgressData = change(Get(type).MilestoneProgressData);
        ProfileManager.NotifyChestsChanged();
    }

    private static IEnumerable<ChestSettings> Find(IEnumerable<ChestType> types) => types.Select(SettingsProvider.GetChestSettings).OfType<ChestSettings>();
}

public sealed class ChestSaveData
{
    public int Quantity { get; set; }

    public MilestoneProgressData MilestoneProgressData { get; set; }
}

/// <param name="CurrentProgress">One for each chest of this kind that was bought.</param>
/// <param name="RecivedGoals">Goals whose reward was taken.</param>
public readonly record struct MilestoneProgressData(int CurrentProgress, int RecivedGoals);
