namespace Kelthorn.Rewards;

/// <summary>The player's unopened chests. A kind has an entry once it has been asked for.</summary>
public sealed class ChestProfile
{
    public Dictionary<ChestType, ChestSaveData> Chests { get; set; } = [];

    /// <summary>Keys and chests of the old kind still wait to be exchanged.</summary>
    public bool IsKeyExchange { get; set; }

    public void SetDefaultData() => Chests = [];
}

public sealed class ChestSaveData
{
    public int Quantity { get; set; }

    public MilestoneProgressData MilestoneProgressData { get; set; }
}

/// <param name="CurrentProgress">One for each chest of this kind that was bought.</param>
/// <param name="RecivedGoals">Goals whose reward was taken.</param>
public readonly record struct MilestoneProgressData(int CurrentProgress, int RecivedGoals);
