namespace Kelthorn.Rewards;

/// <summary>
/// Pity timers of one <see cref="PityType"/>. There is one timer per rarity, which counts the chests or gifts opened since that rarity last
/// dropped.
/// </summary>
public sealed class PityTimerData
{
    /// <summary>
    /// Number of openings without a drop after which the drop chance reaches its maximum, indexed by <see cref="RarityType"/>.
    /// </summary>
    public int[] Target { get; set; } = new int[(int)RarityType.LastElement];

    /// <summary>Number of openings since the timer last restarted, indexed by <see cref="RarityType"/>.</summary>
    public int[] Counter { get; set; } = new int[(int)RarityType.LastElement];
}
