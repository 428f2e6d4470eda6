using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Profile;

namespace Kelthorn.Multiplayer;

/// <summary>
/// A player's equipment, look and rating at the start of a battle. Each client sends its own player's data to the opponent's client.
/// </summary>
public sealed record PlayerStartSyncData
{
    public required string PlayerName { get; init; }

    public int Country { get; init; }

    public Location Loc { get; init; }

    public required int CharLevel { get; init; }

    public required int ShieldLevel { get; init; }

    public required Flag FlagData { get; init; }

    public required int BowLevel { get; init; }

    public BowParams BowParams { get; init; }

    /// <summary>Arrows in the quiver, with one entry per type. The plain arrow comes first.</summary>
    public required QuiverEntry[] Arrowheads { get; init; }

    /// <summary>Randomly chosen arrows for the quiver's random slots.</summary>
    public QuiverEntry[] RandomArrowheads { get; init; } = [];

    /// <summary>Seed for the battle's random numbers. Both clients use the seed of the player on the left.</summary>
    public int RandomSeed { get; init; }

    public required FullCustomization Customization { get; init; }

    /// <summary>Worlds that the player can fight in, as values of <see cref="Level.World"/>.</summary>
    public int[] Maps { get; init; } = [];

    /// <summary>Distance between the archers in the player's previous battle, in world units.</summary>
    public int LastMapDistance { get; init; }

    /// <summary>Level of the heart, which determines the archer's health.</summary>
    public required int Heart { get; init; }

    public required int QuiverLevel { get; init; }

    public int PointsELO { get; init; }

    /// <summary>Overall strength of the player's equipment.</summary>
    public int PlayerSTR { get; init; }

    public int ArenaLevel { get; init; }

    public string PlayerID { get; init; } = "";

    /// <summary>Number of complaints about the player, indexed by <see cref="ComplaintType"/>.</summary>
    public int[] Complaints { get; init; } = [0, 0];

    /// <summary>
    /// Name chosen by the player, set if <see cref="PlayerName"/> may have been replaced. Always null when the data is sent.
    /// </summary>
    public string? OriginalName { get; init; }

    public string BattleId { get; init; } = "";

    /// <summary>Returns the player's chosen name, even if a different one is shown.</summary>
    public string GetUncensoredName() => OriginalName ?? PlayerName;

    /// <summary>The player's flag.</summary>
    /// <param name="Level">Level of the flag.</param>
    /// <param name="Texture">Image on the flag, encoded by <see cref="Customization.FlagPicture"/>.</param>
    public readonly record struct Flag(int Level, byte[]? Texture);
}
