using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Who meets whom, and what a battle does to the ratings of both.</summary>
public sealed record MatchMakingSettings : SettingsRecord
{
    /// <summary>Points that two opponents play for.</summary>
    public const int ELO_STEP = 50;

    /// <summary>A rating ahead by so many points halves the odds against it.</summary>
    private const int EloScale = 120;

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

    /// <summary>What the winner gains: the less, the more was expected of him. The loser loses <see cref="ELO_STEP"/> less what he would have gained.</summary>
    public static int GetEloChange(int winnerElo, int loserElo) => (int)MathF.Round(ELO_STEP / (MathF.Pow(2, (winnerElo - loserElo) / EloScale) + 1));

    /// <summary>The ratings of a bracket; players of one bracket meet.</summary>
    public (int Low, int High) GetEloRange(int elo)
    {
        int level = GetEloLevel(elo);
        return (level == 0 ? 0 : RangesElo[level - 1].ELO, level < RangesElo.Count ? RangesElo[level].ELO : int.MaxValue);
    }

    /// <summary>Which bracket a rating falls into; the number of brackets if it is above all.</summary>
    public int GetEloLevel(int elo) => RangesElo.TakeWhile(bracket => bracket.ELO < elo).Count();

    /// <summary>The bots that a player may meet: at first by his wins, later those of the bracket below his own.</summary>
    public IReadOnlyList<int> GetBotLevels(ProfileData player)
    {
        if (player.NumOfPlayedBattles < ELOfreeBattles) return [FirstBattlesBotLevels[Math.Clamp(player.NumOfWonBattle, 0, FirstBattlesBotLevels.Count - 1)]];
        int own = Math.Max(GetEloLevel(player.PointsELO), 1);
        return RangesElo[own - 1].BotLevels is { Count: > 0 } levels ? levels : BotDifficulties.GetDifficultyLevels();
    }

    public int GetRandomBotLevel(ProfileData player) => GetBotLevels(player).GetRandomElement();

    /// <summary>How strong a rival may be. Who has outgrown his arena meets his equals there too.</summary>
    public StrengthData GetStrengthData(int strength, int arenaLevel)
    {
        int own = Math.Clamp(arenaLevel - 1, 0, StrengthData.Count - 1);
        if (strength <= StrengthData[own].StrRange.Max) return StrengthData[own];
        var next = StrengthData.Skip(own + 1).FirstOrDefault(data => data.StrRange.Max >= strength) ?? StrengthData[Math.Min(own + 1, StrengthData.Count - 1)];
        return next with { StrengthRange = next.AdditionalRange };
    }

    /// <inheritdoc cref="GetStrengthData"/>
    public (int Min, int Max) GetStrengthRange(int strength, int arenaLevel) => GetStrengthData(strength, arenaLevel).StrRange;

    /// <summary>The arena that suits a strength, from 0.</summary>
    public int GetStrengthIndex(int strength) => Math.Min(StrengthData.TakeWhile(data => data.StrRange.Max < strength).Count(), StrengthData.Count - 1);

    /// <summary>The last one for every higher index.</summary>
    public int GetStartEloPoints(int index) => StartEloPoints[Math.Min(index, StartEloPoints.Count - 1)];

    /// <summary>Tells developers how the ratings of a battle came about.</summary>
    public static void LogDebugData(PlayerStartSyncData player, PlayerStartSyncData opponent, bool firstWon, int arenaLevel)
    {
        var (settings, own) = (SettingsProvider.GetMatchMakingSettings(), ProfileManager.Profile);
        var (winner, loser) = firstWon ? (player.PointsELO, opponent.PointsELO) : (opponent.PointsELO, player.PointsELO);
        var strength = settings.GetStrengthRange(own.PlayerStrength, arenaLevel);
        var elo = settings.GetEloRange(own.PointsELO);
        Write("----- MATCHMAKING DEBUG DATA -----");
        Write($"-- Player STR >\t\t\t{player.PlayerSTR}");
        Write($"-- Opponent STR >\t\t\t{opponent.PlayerSTR}");
        Write($"-- Player ELO before battle >\t\t{player.PointsELO}");
        Write($"-- Opponent ELO before battle >\t\t{opponent.PointsELO}");
        Write($"-- STR range >\t\t\t{strength.Min} - {strength.Max}");
        Write($"-- ELO range >\t\t\t{elo.Low} - {elo.High}");
        Write($"-- Winner recived ELO >\t\t{GetEloChange(winner, loser)}");
        Write($"-- Loser lost ELO >\t\t\t{ELO_STEP - GetEloChange(loser, winner)}");
        Write($"-- Player ELO after battle>\t\t{EloAfter(player.PointsELO, opponent.PointsELO, firstWon)}");
        Write($"-- Opponent ELO after battle >\t\t{EloAfter(opponent.PointsELO, player.PointsELO, !firstWon)}");

        static void Write(string line) => GameLogger.Log(line, LogChannel.Matchmaking);
    }

    private static int EloAfter(int own, int other, bool won) => own + GetEloChange(own, other) - (won ? 0 : ELO_STEP);
}

/// <param name="ELO">The highest rating of the bracket.</param>
/// <param name="BotLevels">Who plays in it when there is no player; none for all.</param>
public sealed record ELOData(int ELO, IReadOnlyList<int> BotLevels);

/// <summary>How strong a rival in an arena may be.</summary>
/// <param name="AdditionalRange">For players who have outgrown the arena below.</param>
public sealed record StrengthData(Pos2D StrengthRange, Pos2D AdditionalRange)
{
    [JsonIgnore] public (int Min, int Max) StrRange => Whole(StrengthRange);

    [JsonIgnore] public (int Min, int Max) AddStrRange => Whole(AdditionalRange);

    /// <summary>Nobody who is met there has more, however long he has outgrown the arena below.</summary>
    [JsonIgnore] public int MaxStrength => Math.Max(StrRange.Max, AddStrRange.Max);

    private static (int Min, int Max) Whole(Pos2D range) => ((int)range.X, (int)range.Y);
}
