using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Runs in the honest player's game and checks what the cheater gains from each turn. After the honest player's own shot, changes in health
/// don't count, because that shot can hurt both archers. They also don't count after the first bonus, because bonuses can do almost
/// anything. The result of the battle is always checked.
/// </summary>
internal sealed class Umpire
{
    /// <summary>Damage of a falling bird or fish, as a fraction of the archer's full health.</summary>
    private const float Blow = 0.1f;

    /// <summary>Maximum number of birds and fish that can hit an archer after one shot.</summary>
    private const float BadLuck = 2;

    /// <summary>Highest damage factor of any body part.</summary>
    private readonly float head = ConfigProvider.GetDamageFactors().Max(static part => part.Factor);

    /// <summary>Status effects that the honest player's archer can have at the moment without cheating.</summary>
    private readonly HashSet<EffectSourceType> known = [];

    /// <summary>The cheater's shots since the last check.</summary>
    private readonly List<Arrowhead> shots = [];

    /// <summary>Status effects that the cheater's archer had at the beginning of the cheater's turn.</summary>
    private EffectSourceType[] hisOwn = [];

    /// <summary>
    /// Health of the honest player and of the cheater at the last check. The initial values make the first check find no change.
    /// </summary>
    private float own = float.NegativeInfinity, his = float.PositiveInfinity;

    /// <summary>Health that the honest player has lost and the cheater has gained since the cheater's turn began.</summary>
    private float lost, gained;

    /// <summary>Maximum values of <see cref="lost"/> and <see cref="gained"/> that are possible without cheating.</summary>
    private float mostLost, mostGained;

    private bool wasMaster = true, hasShot, hasBonus, isOver;

/// <summary>
/// Starts to record the cheater's shots. If this game's clock is ahead, an arrow can be shot, hit and disappear in a single frame.
/// Therefore, looking for arrows every frame isn't enough.
/// </summary>
    public void Follow(Archer rival) => rival.Body.ArrowShot += arrow => shots.Add(arrow.Arrowhead);

    /// <summary>Call this every frame. Returns a description of something that is only possible by cheating, or null.</summary>
    public string? FindFault()
    {
        if (isOver || !MultiplayerStuff.HasRemoteOpponent || !RoundController.Exists || !RoundController.I.IsStarted) return null;

        var round = RoundController.I;
        var me = round.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);
        var rival = round.GetArcher(me.OpponentSide, 0);
        isOver = round.IsFinished;
        if (isOver)
        {
            bool isLossExplained = me.IsDead || me.SkippedTurns >= TurnTimer.MaxSkippedTurns;
            return round.WinnerSide == rival.Side && !isLossExplained ? "the opponent has won although the other archer was alive" : null;
        }

        hasBonus |= ObstaclesController.I.Obstacles.Any(static obstacle => obstacle is BonusBox);
        if (round.IsMaster != wasMaster) OnTurnPassed(round.IsMaster, me, rival);
        foreach (var shot in shots) Allow(shot, me);
        shots.Clear();

        bool isSeen = !round.IsMaster || !me.HasHadTurn;
        if (isSeen)
        {
            lost += Math.Max(0, own - me.Health.Current);
            gained += Math.Max(0, rival.Health.Current - his);
        }
        own = me.Health.Current;
        his = rival.Health.Current;
        if (hasBonus || !isSeen) return null;

        if (lost > mostLost) return $"the opponent's turn has cost {lost} health, but an honest one costs {mostLost} at most";
        if (gained > mostGained) return $"the opponent's turn has restored {gained} health, but an honest one restores {mostGained} at most";
        if (me.AllPostEffects.FirstOrDefault(effect => !known.Contains(effect.SourceType)) is { } strange)
            return $"the opponent's arrow can't have caused {strange.SourceType}";
        return null;
    }

    /// <summary>Called when the authoritative game changes, at the beginning of each turn.</summary>
    /// <param name="isMaster">Whether the honest player's game is now the authoritative game.</param>
    /// <param name="me">The honest player's archer.</param>
    /// <param name="rival">The cheater's archer.</param>
    private void OnTurnPassed(bool isMaster, Archer me, Archer rival)
    {
        wasMaster = isMaster;
        if (isMaster)
        {
            // Status effects such as burning can now cost health.
            mostLost += me.AllPostEffects.Sum(static effect => MathF.Ceiling(effect.GetStuff().Damage));
            return;
        }

        hasShot = false;
        lost = gained = mostLost = mostGained = 0;
        hisOwn = SourcesOn(rival);
        known.Clear();
        known.UnionWith(SourcesOn(me));
    }

    private static EffectSourceType[] SourcesOn(Archer archer) => [.. archer.AllPostEffects.Select(static effect => effect.SourceType)];

    /// <summary>Raises the limits by everything that the cheater's shot can cause. Only the first shot in a turn counts.</summary>
    private void Allow(Arrowhead shot, Archer me)
    {
        if (hasShot) return;
        hasShot = true;
        mostLost += shot.GetMaxDamage(head) + MathF.Ceiling(shot.Effect?.GetStuff().Damage ?? 0) + BadLuck * Blow * me.Health.Max;
        mostGained += shot.MaxHealing;
        if (shot.Effect is { } effect) known.Add(effect.SourceType);
        if (shot.Type == ArrowheadType.Dispel) known.UnionWith(hisOwn);          // this arrow passes on the shooter's effects
    }
}
