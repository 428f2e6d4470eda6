using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Online;

/// <summary>Checks conditions that must hold in every battle, no matter what messages the opponent's client sends.</summary>
internal static class BattleInvariants
{
    /// <summary>Maximum distance of archers, arrows and obstacles from the origin, in world units.</summary>
    private const float MaxDistance = 200;

    private const int MaxArrows = 60;

    /// <summary>Maximum number of received messages waiting to be handled.</summary>
    private const int MaxWaitingMessages = 2000;

    /// <summary>Returns a description of the first violated condition, or null if the battle state is valid.</summary>
    public static string? FindViolation()
    {
        if (!RoundController.Exists || !RoundController.I.IsStarted) return null;

        var round = RoundController.I;
        foreach (var archer in round.GetArchers(Side.Left).Concat(round.GetArchers(Side.Right)))
            if (FindViolation(archer) is { } violation) return $"{archer.Location}: {violation}";

        if (MathF.Abs(PlayTerms.I.GetWind()) > BattleConstants.MaxWind) return $"the wind is {PlayTerms.I.GetWind()}";
        if (Time.Scale is not (0 or (>= 1 and <= ShotTimerController.MaxTimeScale)))
            return $"time runs {Time.Scale} times as fast as normal";
        if (MissileCounter.I.GetArrows() is { Length: > MaxArrows } arrows)
            return $"there are {arrows.Length} arrows in the air";
        if (MissileCounter.I.GetArrows().FirstOrDefault(static arrow => !IsNear(arrow.Transform.Position)) is { } lost)
        {
            return $"{lost.ArrowType} {lost.Id} of {lost.Owner.Side} is at {lost.Transform.Position}, "
                + $"shot from {lost.Flight.LaunchPosition} {lost.Flight.FlightTime} s ago";
        }
        if (ObstaclesController.I.Obstacles.Any(static obstacle => !IsNear(obstacle.Transform.Position)))
            return "an obstacle is too far away";
        return MsgQueue.I.Count > MaxWaitingMessages ? $"{MsgQueue.I.Count} messages are waiting" : null;
    }

    private static string? FindViolation(Archer archer)
    {
        if (!IsValid(archer.Health) || !IsValid(archer.ShieldHealth))
            return $"health {archer.Health.Current} of {archer.Health.Max}, shield {archer.ShieldHealth.Current}";
        if (!float.IsFinite(archer.AimBlend) || archer.AimBlend is < -1 or > 2 || archer.AimPower is not (>= -1 and <= 2))
            return $"aims at {archer.AimBlend} with power {archer.AimPower}";
        if (archer.ArrowStacks.Values.Any(static stack => stack.GetAmount() < (stack.IsUnlimited() ? -1 : 0)))
            return "has a negative number of arrows";
        if (archer.SkippedTurns > TurnTimer.MaxSkippedTurns) return $"has skipped {archer.SkippedTurns} turns";
        if (archer.PostEffects.GroupBy(static effect => effect.SourceType).Any(static same => same.Count() > 1))
            return "has an effect twice";
        return IsNear(archer.Body.Transform.Position) ? null : $"stands at {archer.Body.Transform.Position}";
    }

    private static bool IsValid(IHealth health) => health.Current >= 0 && health.Current <= health.Max;

    private static bool IsNear(Vector3 position) => position.Length() < MaxDistance;
}
