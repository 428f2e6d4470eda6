using Kelthorn.Rewards;

namespace Kelthorn.Battle;

/// <summary>What a battle has changed. The profile has it already: pages show how it came about.</summary>
/// <param name="Rating">Gained or lost.</param>
/// <param name="Coins">The prize, or the stake that is gone.</param>
/// <param name="Level">Of the player before.</param>
/// <param name="TotalExperience">Of the player before.</param>
public sealed record BattleResult(bool IsWon, int Rating, int Coins, int Gems, int Experience, int Level, int TotalExperience)
{
    /// <summary>The gift that was won and found no place.</summary>
    public GiftSettings? BurntGift { get; init; }
}
