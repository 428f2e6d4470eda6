using Kelthorn.Rewards;

namespace Kelthorn.Battle;

/// <summary>Changes to the player's profile after a battle. They have already been applied, and are only kept for display.</summary>
/// <param name="IsWon">Whether the player won.</param>
/// <param name="RatingChange">Change in the player's rating.</param>
/// <param name="Coins">Coins won, or the lost entry fee as a negative number.</param>
/// <param name="Gems">Gems won.</param>
/// <param name="Experience">Experience gained.</param>
/// <param name="LevelBefore">The player's level before the battle.</param>
/// <param name="TotalExperienceBefore">The player's total experience before the battle.</param>
public sealed record BattleResult(bool IsWon, int RatingChange, int Coins, int Gems, int Experience, int LevelBefore, int TotalExperienceBefore)
{
    /// <summary>Gift that the player won but couldn't keep because all gift slots were full, or null if there is none.</summary>
    public GiftSettings? LostGift { get; init; }
}
