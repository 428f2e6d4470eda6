using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

public sealed record MatchMakingSettings : SettingsRecord
{
    /// <summary>The first rating, by battles won before there was one.</summary>
    [JsonPropertyName("_startEloPoints"), MinLength(1)] public required IReadOnlyList<int> StartEloPoints { get; init; }

    /// <summary>Seconds that a search waits for a player before it takes a bot: at least X, at most Y.</summary>
    [JsonPropertyName("_searchPlayerTimout")] public required Pos2D SearchPlayerTimout { get; init; }

    /// <summary>Seconds that the first battles, all against bots, pretend to search.</summary>
    [JsonPropertyName("_firstBattlesTimeout")] public required Pos2D FirstBattlesTimeout { get; init; }

    /// <summary>First battles that don't count for the rating.</summary>
    [JsonPropertyName("_eloFreeBattles"), Range(0, 1000)] public required int ELOfreeBattles { get; init; }

    /// <summary>Bots of those battles, by battles won.</summary>
    [JsonPropertyName("_firstBattlesBotLevels"), MinLength(1)] public required IReadOnlyList<int> FirstBattlesBotLevels { get; init; }

    /// <summary>Brackets of the rating, rising.</summary>
    [JsonPropertyName("_rangesElo"), MinLength(1)] public required IReadOnlyList<ELOData> RangesElo { get; init; }

    /// <summary>By arena, from the first on.</summary>
    [JsonPropertyName("_strengthData"), MinLength(1)] public required IReadOnlyList<StrengthData> StrengthData { get; init; }

    /// <summary>Which bracket a rating falls into; the number of brackets if it is above all.</summary>
    public int GetEloLevel(int elo) => RangesElo.TakeWhile(bracket => bracket.ELO < elo).Count();

    /// <summary>The last one for every higher index.</summary>
    public int GetStartEloPoints(int index) => StartEloPoints[Math.Min(index, StartEloPoints.Count - 1)];
}

/// <param name="ELO">The highest rating of the bracket.</param>
/// <param name="BotLevels">Who plays in it when there is no player; none for all.</param>
public sealed record ELOData(int ELO, IReadOnlyList<int> BotLevels);

/// <summary>How strong a rival in an arena may be.</summary>
/// <param name="AdditionalRange">For players who have outgrown the arena below.</param>
public sealed record StrengthData(int ArenaLevel, Pos2D StrengthRange, Pos2D AdditionalRange);
