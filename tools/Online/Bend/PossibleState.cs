using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Online;

/// <summary>What holds in every battle, whatever another player's game may say.</summary>
internal static class PossibleState
{
    private const float FarAway = 200;

    private const int MostArrows = 60, MostSteps = 2000;

    /// <returns>What can't be; nothing if all is well.</returns>
    public static string? FindFault()
    {
        if (!RoundController.Exists || !RoundController.I.IsStarted) return null;
        var round = RoundController.I;
        foreach (var archer in round.GetArchers(Side.Left).Concat(round.GetArchers(Side.Right)))
            if (FindFault(archer) is { } fault) return $"{archer.Location}: {fault}";
        if (MathF.Abs(PlayTerms.I.GetWind()) > BattleConstants.MaxWind) return $"the wind is {PlayTerms.I.GetWind()}";
        if (Time.Scale is not (0 or (>= 1 and <= ShotTimerController.Haste))) return $"time runs {Time.Scale} times as fast";
        if (MissileCounter.I.GetArrows() is { Length: > MostArrows } arrows) return $"{arrows.Length} arrows fly";
        if (MissileCounter.I.GetArrows().FirstOrDefault(static arrow => !IsNear(arrow.Transform.Position)) is { } lost)
            return $"{lost.ArrowType} {lost.Id} of {lost.Owner.Side} is at {lost.Transform.Position}, shot from {lost.Flight.LaunchPosition}, {lost.Flight.FlownTime} s ago";
        if (ObstaclesController.I.Obstacles.Any(static obstacle => !IsNear(obstacle.Transform.Position))) return "an obstacle is nowhere";
        return MsgQueue.I.Count > MostSteps ? $"{MsgQueue.I.Count} messages wait" : null;
    }

    private static string? FindFault(Archer archer)
    {
        if (!IsWithin(archer.Health) || !IsWithin(archer.ShieldHealth)) return $"health {archer.Health.Current} of {archer.Health.Max}, shield {archer.ShieldHealth.Current}";
        if (!float.IsFinite(archer.AimBlend) || archer.AimBlend is < -1 or > 2 || archer.AimPower is not (>= -1 and <= 2)) return $"aims at {archer.AimBlend} with {archer.AimPower}";
        if (archer.ArrowStacks.Values.Any(static stack => stack.GetAmount() < (stack.IsUnlimited() ? -1 : 0))) return "has less than no arrows";
        if (archer.SkippedTurns > TurnTimer.MaxSkippedTurns) return $"has skipped {archer.SkippedTurns} turns";
        if (archer.PostEffects.GroupBy(static effect => effect.SourceType).Any(static same => same.Count() > 1)) return "has an effect twice";
        return IsNear(archer.Body.Transform.Position) ? null : $"stands at {archer.Body.Transform.Position}";
    }

    private static bool IsWithin(IHealth health) => health.Current >= 0 && health.Current <= health.Max;

    private static bool IsNear(Vector3 place) => place.Length() < FarAway;
}
