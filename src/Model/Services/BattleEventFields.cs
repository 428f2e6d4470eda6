using Kelthorn.Level;

namespace Kelthorn.Services;

/// <summary>Fields shared by all analytics events about a battle.</summary>
/// <param name="OpponentId">Player ID of the opponent, or "dummy" in a battle without matchmaking.</param>
/// <param name="OpponentElo">The opponent's rating.</param>
/// <param name="OpponentStrength">Total strength of the opponent's gear.</param>
/// <param name="Bot">Whether the opponent is a bot.</param>
/// <param name="FirstTurn">Whether the player has the first turn.</param>
/// <param name="ArenaId">The player's arena, numbered as in <see cref="Menus.BattleHandover.ArenaIndex"/>.</param>
/// <param name="MapId">World in which the battle takes place.</param>
/// <param name="QuiverId">The player's arrow types and their levels, as a string.</param>
/// <param name="OpponentQuiverId">
/// The opponent's arrow types and their levels, as a string. At the end of a battle, includes the number of shots with each type.
/// </param>
/// <param name="OpponentArenaId">The opponent's arena, numbered like <paramref name="ArenaId"/>. 0 in a battle without matchmaking.</param>
/// <param name="BattleId">ID of the battle.</param>
public sealed record BattleEventFields(
    string OpponentId,
    int OpponentElo,
    int OpponentStrength,
    bool Bot,
    bool FirstTurn,
    int ArenaId,
    World MapId,
    string QuiverId,
    string OpponentQuiverId,
    int OpponentArenaId,
    string BattleId);

/// <summary>Additional fields of the analytics event at the end of a battle.</summary>
/// <param name="WinStatus">Whether the player won.</param>
/// <param name="ReplacedByBot">Whether a bot has replaced the opponent and finished at least one turn.</param>
/// <param name="ArrowsUsage">
/// The player's arrow types, with the level and number of shots of each, as a string. The opponent's arrows are in
/// <see cref="BattleEventFields.OpponentQuiverId"/>.
/// </param>
/// <param name="OpponentStats">The opponent's initial health, shield, flag and bow values, as a string.</param>
/// <param name="BattleTime">Duration of the battle in milliseconds, or -1 if it wasn't measured.</param>
public sealed record BattleOutcome(bool WinStatus, bool ReplacedByBot, string ArrowsUsage, string OpponentStats, long BattleTime);
