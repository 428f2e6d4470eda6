namespace Kelthorn.Rewards;

/// <summary>How long each rarity has been missing from what was opened; both lists by <see cref="RarityType"/>.</summary>
public sealed class PityTimerData
{
    /// <summary>After so many openings without it the rarity is at its likeliest.</summary>
    public int[] Target { get; set; } = new int[(int)RarityType.LastElement];

    public int[] Counter { get; set; } = new int[(int)RarityType.LastElement];
}
