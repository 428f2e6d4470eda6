using Kelthorn.Content;
using Kelthorn.Profile;

namespace Kelthorn.Rewards;

/// <summary>The player's unopened chests. A kind has an entry once it has been asked for.</summary>
public sealed class ChestProfile
{
    public Dictionary<ChestType, ChestSaveData> Chests { get; set; } = [];

    /// <summary>Keys and chests of the old kind still wait to be exchanged.</summary>
    public bool IsKeyExchange { get; set; }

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
}

public sealed class ChestSaveData
{
    public int Quantity { get; set; }

    public MilestoneProgressData MilestoneProgressData { get; set; }
}

/// <param name="CurrentProgress">One for each chest of this kind that was bought.</param>
/// <param name="RecivedGoals">Goals whose reward was taken.</param>
public readonly record struct MilestoneProgressData(int CurrentProgress, int RecivedGoals);
