using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Looks in the honest game at what the other player gets out of each of his turns. It looks away when the honest player has shot, since he can hurt himself, and from the first
/// bonus on, with which almost anything is possible; but never at the result.
/// </summary>
internal sealed class Umpire
{
    /// <summary>Part of an archer's health that a bird costs him, or a fish, and how many can fall on him after one shot.</summary>
    private const float Blow = 0.1f, BadLuck = 2;

    private readonly float head = ConfigProvider.GetDamageFactors().Max(static part => part.Factor);
    private readonly HashSet<EffectSourceType> known = [];
    private readonly List<Arrowhead> shots = [];
    private EffectSourceType[] hisOwn = [];
    private float own = float.NegativeInfinity, his = float.PositiveInfinity, lost, gained, mostLost, mostGained;
    private bool wasMaster = true, hasShot, hasBonus, isOver;

    /// <summary>The round begins. He is told of each shot: where this game's clock is ahead of the other one, an arrow is shot, hits and is gone within one frame.</summary>
    public void Follow(Archer rival) => rival.Body.ArrowShot += arrow => shots.Add(arrow.Arrowhead);

    /// <summary>Each frame.</summary>
    /// <returns>What no honest shot could have brought him; nothing if all is well.</returns>
    public string? FindFault()
    {
        if (isOver || !MultiplayerStuff.HasRemoteOpponent || !RoundController.Exists || !RoundController.I.IsStarted) return null;
        var (round, me) = (RoundController.I, RoundController.I.GetArcherByLocation(MultiplayerStuff.I.OwnLocation));
        var rival = round.GetArcher(me.OpponentSide, 0);
        isOver = round.IsFinished;
        if (isOver) return round.WinnerSide == rival.Side && me is { IsDead: false, SkippedTurns: < TurnTimer.MaxSkippedTurns } ? "he has won against somebody in good health" : null;
        hasBonus |= ObstaclesController.I.Obstacles.Any(static obstacle => obstacle is BonusBox);
        if (round.IsMaster != wasMaster) OnTurnPassed(round.IsMaster, me, rival);
        foreach (var shot in shots) Allow(shot, me);
        shots.Clear();
        bool isSeen = !round.IsMaster || !me.HasHadTurn;
        if (isSeen) (lost, gained) = (lost + Math.Max(0, own - me.Health.Current), gained + Math.Max(0, rival.Health.Current - his));
        (own, his) = (me.Health.Current, rival.Health.Current);
        return hasBonus || !isSeen ? null
            : lost > mostLost ? $"a turn costs {lost} health, and {mostLost} at most if he is honest"
            : gained > mostGained ? $"a turn brings him {gained} health, and {mostGained} at most if he is honest"
            : me.AllPostEffects.FirstOrDefault(effect => !known.Contains(effect.SourceType)) is { } strange ? $"{strange.SourceType} comes from no arrow of his" : null;
    }

    private void OnTurnPassed(bool isMaster, Archer me, Archer rival)
    {
        wasMaster = isMaster;
        if (isMaster)
        {
            mostLost += me.AllPostEffects.Sum(static effect => MathF.Ceiling(effect.GetStuff().Damage));
            return;
        }
        (hasShot, lost, gained, mostLost, mostGained) = (false, 0, 0, 0, 0);
        hisOwn = SourcesOn(rival);
        known.Clear();
        known.UnionWith(SourcesOn(me));
    }

    private static EffectSourceType[] SourcesOn(Archer archer) => [.. archer.AllPostEffects.Select(static effect => effect.SourceType)];

    /// <summary>One shot in each turn.</summary>
    private void Allow(Arrowhead shot, Archer me)
    {
        if (hasShot) return;
        hasShot = true;
        mostLost += shot.GetMaxDamage(head) + MathF.Ceiling(shot.Effect?.GetStuff().Damage ?? 0) + BadLuck * Blow * me.Health.Max;
        mostGained += shot.MaxHealing;
        if (shot.Effect is { } effect) known.Add(effect.SourceType);
        if (shot.Type == ArrowheadType.Dispel) known.UnionWith(hisOwn);          // he gives them away
    }
}
