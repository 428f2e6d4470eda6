namespace Kelthorn.Rewards;

/// <summary>
/// Pity timers of one <see cref="PityType"/>. Each timer counts the openings since a rarity last dropped. The arrays are indexed by <see
/// cref="RarityType"/>.
/// </summary>
public sealed class PityTimerData
{
    /// <summary>Number of openings without a drop after which the chance is at its highest.</summary>
    public int[] Target { get; set; } = new int[(int)RarityType.LastElement];

    /// <summary>Number of openings since the last drop, or since the timer was restarted.</summary>
    public int[] Counter { get; set; } = new int[(int)RarityType.LastElement];
}
