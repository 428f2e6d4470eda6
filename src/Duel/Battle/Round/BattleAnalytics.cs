using System.Globalization;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Sends analytics events about a battle. Errors are logged and don't affect the battle.</summary>
internal static class BattleAnalytics
{
    public static void Send(RoundController round, AnalyticsEventType kind)
    {
        try { Report(round, kind); }
        catch (Exception error) { GameLogger.LogError(error, LogChannel.Analytics); }
    }

    private static void Report(RoundController round, AnalyticsEventType kind)
    {
        var fields = GetFields(round);
        switch (kind)
        {
            case AnalyticsEventType.CoreBattleStart: AnalyticsAggregator.LogCoreBattleStart(fields); break;
            case AnalyticsEventType.ConcedeBattle: AnalyticsAggregator.LogConcedeBattle(fields); break;
            case AnalyticsEventType.OpponentDisconnected: AnalyticsAggregator.LogOpponentDisconnected(fields); break;
            case AnalyticsEventType.OpponentConcedeBattle: AnalyticsAggregator.LogOpponentConcedeBattle(fields); break;
            case AnalyticsEventType.OpponentReplacedByBot: AnalyticsAggregator.LogOpponentReplacedByBot(fields); break;
            case AnalyticsEventType.CoreBattleFinish: ReportFinish(round, fields); break;
            case AnalyticsEventType.WinScreen: ReportResult(fields); break;
            default: GameLogger.LogError($"Unknown event {kind}", LogChannel.Analytics); break;
        }
    }

    /// <summary>Returns the fields that all battle events share.</summary>
    private static BattleEventFields GetFields(RoundController round)
    {
        var profile = ProfileManager.Profile;
        var arrows = ConfigProvider.GetCloudArrowConfig();
        var fields = new BattleEventFields(
            OpponentId: "dummy",
            OpponentElo: 0,
            OpponentStrength: 0,
            Bot: true,
            FirstTurn: round.GetPlayerArcher().Side == Side.Left,
            ArenaId: BattleHandover.ArenaIndex,
            MapId: LevelController.I.World,
            QuiverId: arrows.GetOwnQuiverId(profile.QuiverSlots.Select(slot => slot.ArrowType), profile.ArrowLevels),
            OpponentQuiverId: "default",
            OpponentArenaId: 0,
            BattleId: round.BattleId);

        if (!MultiplayerStuff.Exists) return fields;

        var opponent = MultiplayerStuff.I.GetPlayerData((byte)round.GetOpponentArcher().Side);
        return fields with
        {
            OpponentId = opponent.PlayerID,
            OpponentElo = opponent.PointsELO,
            OpponentStrength = opponent.PlayerSTR,
            OpponentArenaId = opponent.ArenaLevel,
            OpponentQuiverId = arrows.GetQuiverId(opponent.Arrowheads),
            Bot = MultiplayerStuff.I.IsBot,
        };
    }

    private static void ReportFinish(RoundController round, BattleEventFields fields)
    {
        if (round.GameMode == GameMode.Doll) return;
        Archer player = round.GetPlayerArcher(), opponent = round.GetOpponentArcher();

        var session = MultiplayerStuff.Exists ? MultiplayerStuff.I : null;
        bool replaced = session is { ReplacedByBot: true };
        fields = fields with { OpponentQuiverId = DescribeArrows(opponent), Bot = fields.Bot && !replaced };

        AnalyticsAggregator.LogCoreBattleFinish(fields, new(
            WinStatus: round.WinnerSide == player.Side, replaced && session!.ReplacingBotActed, DescribeArrows(player), DescribeStats(opponent),
            session?.GetBattleTimeMs() ?? -1));
    }

    private static void ReportResult(BattleEventFields fields)
    {
        if (BattleLedger.LastResult is not { } result) return;

        // The gift's name is "0" after a defeat, and "-1" after a victory without a gift.
        var gift = ProfileManager.Profile.NewGifts.FirstOrDefault();
        var (giftName, giftLevel) = gift.Name is null ? ("-1", -1) : (gift.Name, gift.Level);
        if (!result.IsWon) (giftName, giftLevel) = ("0", 0);
        AnalyticsAggregator.LogWinScreen(
            fields, result.IsWon, Math.Max(0, result.Coins), result.Experience, giftName, giftLevel, result.RatingChange, MultiplayerStuff.I.GetBattleTimeMs());
    }

    /// <summary>Formats the archer's arrows as type, level and number of shots fired, for example "empty.3_5:fire.1_0".</summary>
    private static string DescribeArrows(Archer archer)
    {
        var stacks = archer.ArrowStacks.Values.Select(stack => $"{stack.ArrowType.ToString().ToLowerInvariant()}.{stack.GetLevel()}_{stack.Shots}");
        return string.Join(':', stacks.Order(StringComparer.Ordinal));
    }

    private static string DescribeStats(Archer archer) => string.Create(
        CultureInfo.InvariantCulture, $"hp_{archer.Health.Max}:shield_{archer.ShieldHealth.Max}:flag_{archer.FlagExpBonus}:bow_{archer.BowDamage}");
}
