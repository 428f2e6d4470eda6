using Kelthorn.Battle;

namespace Kelthorn.Tools.Online;

/// <summary>One side of a duel, for the process that plays it.</summary>
/// <param name="Seed">Decides what both bring, how they play and how bad the link is.</param>
/// <param name="Service">Through which both meet.</param>
/// <param name="Room">Where: eight digits.</param>
/// <param name="Player">0 or 1.</param>
/// <param name="Lies">Wrong messages that come with each right one.</param>
/// <param name="Cheat">What the second player tries, if he isn't honest.</param>
/// <param name="Patience">So many times longer than usual a rival is awaited who says nothing.</param>
/// <param name="Log">The file for all that the game logs, if anybody wants it.</param>
internal sealed record BattleJob(int Seed, Uri Service, int Room, int Player, int Lies, Cheat? Cheat, int Patience, string? Log)
{
    public bool IsHonest => Lies == 0 && Cheat is null;

    public bool HasBadLink => IsHonest && Seed % 4 == 3;

    /// <summary>Both have improved what they have, up to the highest levels.</summary>
    public bool IsAdvanced => IsHonest && Seed / 4 % 2 == 1;
}

/// <summary>What one of the two games has seen of a duel.</summary>
/// <param name="Winner">Nobody if it didn't end.</param>
/// <param name="Turns">What counted at the beginning of each.</param>
/// <param name="Problems">What was logged as an error, and what kept the duel from its end.</param>
/// <param name="Lies">So many wrong messages have come, or were told by a cheater.</param>
/// <param name="Memory">Bytes that the game holds after it, if there were any.</param>
internal sealed record BattleView(Side? Winner, IReadOnlyList<string> Turns, IReadOnlyList<string> Problems, int Lies, long Memory);
