using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Multiplayer;

namespace Kelthorn.Tools.Online;

/// <summary>
/// Runs in the honest player's client and checks that the cheater gains no more from a turn than an honest shot allows. Ignores changes
/// after the honest player's own shot, which can hurt both archers, and after the first bonus box, which can do almost anything. The winner
/// is always checked.
/// </summary>
internal sealed class Umpire
{
    /// <summary>Damage from a falling bird or fish, as a fraction of the archer's full health.</summary>
    private const float FallDamage = 0.1f;

    /// <summary>Maximum number of birds and fish that can hit an archer after one shot.</summary>
    private const float MaxFalls = 2;

    /// <summary>Highest damage factor of any body part.</summary>
    private readonly float headFactor = ConfigProvider.GetDamageFactors().Max(static part => part.Factor);

    /// <summary>Status effects that the honest player's archer can currently have without any cheating.</summary>
    private readonly HashSet<EffectSourceType> allowedEffects = [];

    /// <summary>Arrowheads that the cheater has shot since the previous check.</summary>
    private readonly List<Arrowhead> newShots = [];

    /// <summary>Status effects that the cheater's archer had at the beginning of the cheater's turn.</summary>
    private EffectSourceType[] cheaterEffects = [];

    /// <summary>
    /// Health of the honest player and of the cheater at the previous check. With these initial values, the first check finds no change.
    /// </summary>
    private float ownHealth = float.NegativeInfinity, cheaterHealth = float.PositiveInfinity;

    /// <summary>Health that the honest player has lost and the cheater has gained since the cheater's turn began.</summary>
    private float lostHealth, gainedHealth;

    /// <summary>Maximum values of <see cref="lostHealth"/> and <see cref="gainedHealth"/> that are possible without cheating.</summary>
    private float maxLostHealth, maxGainedHealth;

    private bool wasMaster = true, hasShot, hasBonus, isOver;

    /// <summary>
    /// Starts recording the cheater's shots. Checking for arrows every frame isn't enough: if this client's clock is ahead, an arrow can be
    /// shot, hit and disappear within a single frame.
    /// </summary>
    public void Watch(Archer cheater) => cheater.Body.ArrowShot += arrow => newShots.Add(arrow.Arrowhead);

    /// <summary>
    /// Returns a description of anything that is only possible by cheating, or null if there is nothing. Call this every frame.
    /// </summary>
    public string? FindViolation()
    {
        if (isOver || !MultiplayerStuff.HasRemoteOpponent || !RoundController.Exists || !RoundController.I.IsStarted)
            return null;

        var round = RoundController.I;
        var ownArcher = round.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);
        var cheater = round.GetArcher(ownArcher.OpponentSide, 0);
        isOver = round.IsFinished;
        if (isOver)
        {
            bool isLossExplained = ownArcher.IsDead || ownArcher.SkippedTurns >= TurnTimer.MaxSkippedTurns;
            return round.WinnerSide == cheater.Side && !isLossExplained ? "the opponent has won although the other archer was alive" : null;
        }

        hasBonus |= ObstaclesController.I.Obstacles.Any(static obstacle => obstacle is BonusBox);
        if (round.IsMaster != wasMaster) OnMasterChanged(round.IsMaster, ownArcher, cheater);
        foreach (var shot in newShots) AllowShot(shot, ownArcher);
        newShots.Clear();

        bool isChecked = !round.IsMaster || !ownArcher.HasHadTurn;
        if (isChecked)
        {
            lostHealth += Math.Max(0, ownHealth - ownArcher.Health.Current);
            gainedHealth += Math.Max(0, cheater.Health.Current - cheaterHealth);
        }
        ownHealth = ownArcher.Health.Current;
        cheaterHealth = cheater.Health.Current;
        if (hasBonus || !isChecked) return null;

        if (lostHealth > maxLostHealth)
            return $"the opponent's turn has cost {lostHealth} health, but an honest one costs {maxLostHealth} at most";
        if (gainedHealth > maxGainedHealth)
            return $"the opponent's turn has restored {gainedHealth} health, but an honest one restores {maxGainedHealth} at most";
        if (ownArcher.AllPostEffects.FirstOrDefault(effect => !allowedEffects.Contains(effect.SourceType)) is { } strange)
            return $"the opponent's arrow can't have caused {strange.SourceType}";
        return null;
    }

    /// <summary>Called when the authoritative client changes, at the beginning of each turn.</summary>
    /// <param name="isMaster">Whether the honest player's client is now the authoritative one.</param>
    /// <param name="ownArcher">The honest player's archer.</param>
    /// <param name="cheater">The cheater's archer.</param>
    private void OnMasterChanged(bool isMaster, Archer ownArcher, Archer cheater)
    {
        wasMaster = isMaster;
        if (isMaster)
        {
            // Status effects such as burning can now cost health.
            maxLostHealth += ownArcher.AllPostEffects.Sum(static effect => MathF.Ceiling(effect.GetStuff().Damage));
            return;
        }

        hasShot = false;
        lostHealth = gainedHealth = maxLostHealth = maxGainedHealth = 0;
        cheaterEffects = GetEffectSources(cheater);
        allowedEffects.Clear();
        allowedEffects.UnionWith(GetEffectSources(ownArcher));
    }

    private static EffectSourceType[] GetEffectSources(Archer archer) => [.. archer.AllPostEffects.Select(static effect => effect.SourceType)];

    /// <summary>Raises the limits by the most that the cheater's shot can cause. Only the first shot in a turn counts.</summary>
    private void AllowShot(Arrowhead shot, Archer ownArcher)
    {
        if (hasShot) return;
        hasShot = true;
        maxLostHealth += shot.GetMaxDamage(headFactor) + MathF.Ceiling(shot.Effect?.GetStuff().Damage ?? 0) + MaxFalls * FallDamage * ownArcher.Health.Max;
        maxGainedHealth += shot.MaxHealing;
        if (shot.Effect is { } effect) allowedEffects.Add(effect.SourceType);
        if (shot.Type == ArrowheadType.Dispel) allowedEffects.UnionWith(cheaterEffects); // this arrow passes on the shooter's effects
    }
}
