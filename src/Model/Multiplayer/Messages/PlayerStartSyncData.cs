using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Profile;

namespace Kelthorn.Multiplayer;

/// <summary>A player as he enters a battle. Both players' machines have both records.</summary>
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

    /// <summary>The plain arrow first; then each other kind in the quiver once.</summary>
    public required QuiverEntry[] Arrowheads { get; init; }

    /// <summary>One for each empty place of the quiver.</summary>
    public QuiverEntry[] RandomArrowheads { get; init; } = [];

    public int RandomSeed { get; init; }

    public required FullCustomization Customization { get; init; }

    /// <summary>Numbers of the worlds that he has opened.</summary>
    public int[] Maps { get; init; } = [];

    /// <summary>Between the archers in his last battle.</summary>
    public int LastMapDistance { get; init; }

    public required int Heart { get; init; }

    public required int QuiverLevel { get; init; }

    public int PointsELO { get; init; }

    public int PlayerSTR { get; init; }

    public int ArenaLevel { get; init; }

    public string PlayerID { get; init; } = "";

    /// <summary>That he has received, by <see cref="ComplaintType"/>.</summary>
    public int[] Complaints { get; init; } = [0, 0];

    /// <summary>What he calls himself, where <see cref="PlayerName"/> shows something else; missing when it is sent.</summary>
    public string? OriginalName { get; init; }

    public string BattleId { get; init; } = "";

    public string GetUncensoredName() => OriginalName ?? PlayerName;

    /// <param name="Level">Of the flag.</param>
    /// <param name="Texture">The picture on it; see <see cref="Customization.FlagPicture"/>.</param>
    public readonly record struct Flag(int Level, byte[]? Texture);
}
