using Kelthorn.Rewards;

namespace Kelthorn.Battle;

/// <summary>
/// Everything that a battle has changed in the player's profile. Only used to show these changes, which have already been made.
/// </summary>
/// <param name="IsWon">Whether the player has won.</param>
/// <param name="RatingChange">Change in the player's rating.</param>
/// <param name="Coins">Coins won. Negative after a defeat, when the stake is lost.</param>
/// <param name="Gems">Gems won.</param>
/// <param name="Experience">Experience gained.</param>
/// <param name="LevelBefore">The player's level before the battle.</param>
/// <param name="TotalExperienceBefore">The player's total experience before the battle.</param>
public sealed record BattleResult(bool IsWon, int RatingChange, int Coins, int Gems, int Experience, int LevelBefore, int TotalExperienceBefore)
{
    /// <summary>The gift that the player has won but lost again because all gift slots were taken. Null if there is none.</summary>
    public GiftSettings? LostGift { get; init; }
}
