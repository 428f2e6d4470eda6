using Kelthorn.Battle;

namespace Kelthorn.Tools.Online;

/// <summary>A duel to play, as described to each of the two client processes.</summary>
/// <param name="Seed">Random seed. Also determines the players' equipment, the bots' skill and the connection quality.</param>
/// <param name="Service">Address of the service through which the players meet.</param>
/// <param name="Room">Code of the room in which the players meet. Must have eight digits.</param>
/// <param name="Player">Index of the player that this process controls, 0 or 1.</param>
/// <param name="InvalidMessageRate">Number of invalid messages that the client receives after each valid one.</param>
/// <param name="Cheat">How the second player cheats, or null if both are honest.</param>
/// <param name="TimeoutFactor">Factor by which network timeouts are extended. Use higher values on a busy machine.</param>
/// <param name="LogFile">Path of the log file, or null for no log.</param>
internal sealed record DuelJob(int Seed, Uri Service, int Room, int Player, int InvalidMessageRate, Cheat? Cheat, int TimeoutFactor, string? LogFile)
{
    /// <summary>Whether both clients are unmodified and only receive valid messages.</summary>
    public bool IsHonest => InvalidMessageRate == 0 && Cheat is null;

    public bool HasBadLink => IsHonest && Seed % 4 == 3;

    /// <summary>Whether both players' arrows and equipment have random levels, up to the maximum.</summary>
    public bool IsAdvanced => IsHonest && Seed / 4 % 2 == 1;
}

/// <summary>The result of a duel, as seen by one of the two clients.</summary>
/// <param name="Winner">The winning side, or null if the duel didn't end.</param>
/// <param name="HasExplanation">Whether the player has read an explanation of the result.</param>
/// <param name="Turns">Descriptions of the battle state, one for the start of each turn.</param>
/// <param name="Problems">Logged errors, plus the reason if the duel didn't end properly.</param>
/// <param name="Sights">Everything that the player has seen and heard, in order. Empty unless both clients are honest.</param>
/// <param name="InvalidMessageCount">Number of invalid messages that this client received, or sent as the cheater.</param>
/// <param name="MemoryBytes">Memory use after the duel, in bytes. Only measured if the client received invalid messages.</param>
internal sealed record DuelResult(
    Side? Winner, bool HasExplanation, IReadOnlyList<string> Turns, IReadOnlyList<string> Problems, IReadOnlyList<Sight> Sights,
    int InvalidMessageCount, long MemoryBytes);
