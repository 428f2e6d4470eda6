using Kelthorn.Level;

namespace Kelthorn.Services;

/// <summary>What every report about a battle says.</summary>
/// <param name="OpponentId">"dummy" where nobody was searched for.</param>
/// <param name="OpponentStrength">Of all he has.</param>
/// <param name="Bot">The opponent is one.</param>
/// <param name="FirstTurn">The player shoots first.</param>
/// <param name="QuiverId">Says which arrows the player has, and how good they are.</param>
/// <param name="OpponentArenaId">The arena in which he searched.</param>
public sealed record BattleEventFields(
    string OpponentId, int OpponentElo, int OpponentStrength, bool Bot, bool FirstTurn, int ArenaId, World MapId, string QuiverId, string OpponentQuiverId,
    int OpponentArenaId, string BattleId);

/// <param name="ArrowsUsage">The player's; his opponent's stands in the place of his quiver.</param>
/// <param name="OpponentStats">What the opponent started with.</param>
/// <param name="BattleTime">Milliseconds; -1 if nobody has measured.</param>
public sealed record BattleOutcome(bool WinStatus, bool ReplacedByBot, string ArrowsUsage, string OpponentStats, long BattleTime);
