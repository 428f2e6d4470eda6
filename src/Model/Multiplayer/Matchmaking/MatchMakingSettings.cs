using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Determines which players and bots can meet in a battle, and how the result changes their ratings.</summary>
public sealed record MatchMakingSettings : SettingsRecord
{
    /// <summary>Maximum number of rating points that a player can gain or lose in a battle.</summary>
    public const int ELO_STEP = 50;

    /// <summary>
    /// Rating difference that doubles a player's expected odds of winning. Differences are rounded towards 0 to a multiple of this.
    /// </summary>
    private const int EloScale = 120;

    /// <summary>Player ratings during the first battles, indexed by the number of wins.</summary>
    [JsonPropertyName("_startEloPoints"), MinLength(1)] public required IReadOnlyList<int> StartEloPoints { get; init; }

    /// <summary>How long to search for an opponent before falling back to a bot, in seconds. X is the minimum, Y the maximum.</summary>
    [JsonPropertyName("_searchPlayerTimout")] public required Pos2D SearchPlayerTimout { get; init; }

    /// <summary>
    /// Duration of the simulated search when the opponent is certain to be a bot, in seconds. Also the timeout for signing in. X is the
    /// minimum, Y the maximum.
    /// </summary>
    [JsonPropertyName("_firstBattlesTimeout")] public required Pos2D FirstBattlesTimeout { get; init; }

    /// <summary>Number of initial battles in which a player's rating depends only on the number of wins.</summary>
    [JsonPropertyName("_eloFreeBattles"), Range(0, 1000)] public required int ELOfreeBattles { get; init; }

    /// <summary>Bot levels during a player's first battles, indexed by the number of wins.</summary>
    [JsonPropertyName("_firstBattlesBotLevels"), MinLength(1)] public required IReadOnlyList<int> FirstBattlesBotLevels { get; init; }

    /// <summary>Rating brackets in ascending order.</summary>
    [JsonPropertyName("_rangesElo"), MinLength(1)] public required IReadOnlyList<ELOData> RangesElo { get; init; }

    /// <summary>Allowed opponent strength in each arena, starting with the first arena.</summary>
    [JsonPropertyName("_strengthData"), MinLength(1)] public required IReadOnlyList<StrengthData> StrengthData { get; init; }

    /// <summary>
    /// Returns how many rating points the winner gains and the loser loses. Expected results change the ratings less than surprising ones.
    /// </summary>
    public static int GetEloChange(int winnerElo, int loserElo) => (int)MathF.Round(ELO_STEP / (MathF.Pow(2, (winnerElo - loserElo) / EloScale) + 1));

    /// <summary>Returns the limits of the bracket that a rating falls into. Players look for opponents within these limits.</summary>
    public (int Low, int High) GetEloRange(int elo)
    {
        int level = GetEloLevel(elo);
        int min = level == 0 ? 0 : RangesElo[level - 1].ELO;
        int max = level < RangesElo.Count ? RangesElo[level].ELO : int.MaxValue;
        return (min, max);
    }

    /// <summary>
    /// Returns the index of the bracket that a rating falls into, or the number of brackets if the rating is above all of them.
    /// </summary>
    public int GetEloLevel(int elo) => RangesElo.TakeWhile(bracket => bracket.ELO < elo).Count();

    /// <summary>
    /// Returns the levels of the bots that a player can meet. They depend on the number of wins during the first battles, and on the rating
    /// after that.
    /// </summary>
    public IReadOnlyList<int> GetBotLevels(ProfileData player)
    {
        if (player.NumOfPlayedBattles < ELOfreeBattles)
            return [FirstBattlesBotLevels[Math.Clamp(player.NumOfWonBattle, 0, FirstBattlesBotLevels.Count - 1)]];
        int bracket = Math.Max(GetEloLevel(player.PointsELO), 1);
        return RangesElo[bracket - 1].BotLevels is { Count: > 0 } levels ? levels : BotDifficulties.GetDifficultyLevels();
    }

    public int GetRandomBotLevel(ProfileData player) => GetBotLevels(player).GetRandomElement();

    /// <summary>
    /// Returns the allowed opponent strength for a player in the given arena. If the player is too strong for the arena, the range of a
    /// higher one applies.
    /// </summary>
    /// <param name="strength">Strength of the player.</param>
    /// <param name="arenaLevel">Arena number, starting at 1.</param>
    public StrengthData GetStrengthData(int strength, int arenaLevel)
    {
        int arenaIndex = Math.Clamp(arenaLevel - 1, 0, StrengthData.Count - 1);
        if (strength <= StrengthData[arenaIndex].StrRange.Max) return StrengthData[arenaIndex];
        var next = StrengthData.Skip(arenaIndex + 1).FirstOrDefault(data => data.StrRange.Max >= strength)
            ?? StrengthData[Math.Min(arenaIndex + 1, StrengthData.Count - 1)];
        return next with { StrengthRange = next.AdditionalRange };
    }

    /// <summary>Returns the minimum and maximum strength of a player's opponents in the given arena.</summary>
    /// <param name="strength">Strength of the player.</param>
    /// <param name="arenaLevel">Arena number, starting at 1.</param>
    public (int Min, int Max) GetStrengthRange(int strength, int arenaLevel) => GetStrengthData(strength, arenaLevel).StrRange;

    /// <summary>Returns the index of the arena that suits a player's strength. 0 is the first arena.</summary>
    public int GetStrengthIndex(int strength) => Math.Min(StrengthData.TakeWhile(data => data.StrRange.Max < strength).Count(), StrengthData.Count - 1);

    /// <summary>Returns an entry of <see cref="StartEloPoints"/>, or the last one if the index is too high.</summary>
    public int GetStartEloPoints(int index) => StartEloPoints[Math.Min(index, StartEloPoints.Count - 1)];

    /// <summary>Logs the strength and the rating of both players, and how the result of their battle changes the ratings.</summary>
    /// <param name="player">The first player.</param>
    /// <param name="opponent">The second player.</param>
    /// <param name="firstWon">Whether the first player wins.</param>
    /// <param name="arenaLevel">Arena number, starting at 1.</param>
    public static void LogDebugData(PlayerStartSyncData player, PlayerStartSyncData opponent, bool firstWon, int arenaLevel)
    {
        var settings = SettingsProvider.GetMatchMakingSettings();
        var profile = ProfileManager.Profile;
        var (winner, loser) = firstWon ? (player.PointsELO, opponent.PointsELO) : (opponent.PointsELO, player.PointsELO);
        var strength = settings.GetStrengthRange(profile.PlayerStrength, arenaLevel);
        var elo = settings.GetEloRange(profile.PointsELO);

        Write("----- MATCHMAKING DEBUG DATA -----");
        Write($"-- Player STR >\t\t\t{player.PlayerSTR}");
        Write($"-- Opponent STR >\t\t\t{opponent.PlayerSTR}");
        Write($"-- Player ELO before battle >\t\t{player.PointsELO}");
        Write($"-- Opponent ELO before battle >\t\t{opponent.PointsELO}");
        Write($"-- STR range >\t\t\t{strength.Min} - {strength.Max}");
        Write($"-- ELO range >\t\t\t{elo.Low} - {elo.High}");
        Write($"-- Winner recived ELO >\t\t{GetEloChange(winner, loser)}");
        Write($"-- Loser lost ELO >\t\t\t{ELO_STEP - GetEloChange(loser, winner)}");
        Write($"-- Player ELO after battle>\t\t{GetEloAfterBattle(player.PointsELO, opponent.PointsELO, firstWon)}");
        Write($"-- Opponent ELO after battle >\t\t{GetEloAfterBattle(opponent.PointsELO, player.PointsELO, !firstWon)}");

        static void Write(string line) => GameLogger.Log(line, LogChannel.Matchmaking);
    }

    private static int GetEloAfterBattle(int own, int other, bool won) => own + GetEloChange(own, other) - (won ? 0 : ELO_STEP);
}

/// <summary>A rating bracket. Players in the same bracket can meet.</summary>
/// <param name="ELO">Highest rating in the bracket.</param>
/// <param name="BotLevels">
/// Levels of the bots that players in the next higher bracket can meet, or empty for all levels. The first entry's levels also apply to
/// players in the first bracket.
/// </param>
public sealed record ELOData(int ELO, IReadOnlyList<int> BotLevels);

/// <summary>Allowed opponent strength in an arena. In both ranges, X is the minimum and Y the maximum.</summary>
/// <param name="StrengthRange">Range for players whose strength suits the arena.</param>
/// <param name="AdditionalRange">Range for players who suit this arena but play in a lower one.</param>
public sealed record StrengthData(Pos2D StrengthRange, Pos2D AdditionalRange)
{
    /// <summary><see cref="StrengthRange"/> as integers.</summary>
    [JsonIgnore] public (int Min, int Max) StrRange => ToWholeNumbers(StrengthRange);

    /// <summary><see cref="AdditionalRange"/> as integers.</summary>
    [JsonIgnore] public (int Min, int Max) AddStrRange => ToWholeNumbers(AdditionalRange);

    /// <summary>Maximum opponent strength across both ranges.</summary>
    [JsonIgnore] public int MaxStrength => Math.Max(StrRange.Max, AddStrRange.Max);

    private static (int Min, int Max) ToWholeNumbers(Pos2D range) => ((int)range.X, (int)range.Y);
}
