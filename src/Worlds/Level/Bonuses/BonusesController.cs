using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Sends a <see cref="BonusBox"/> across the level every few turns, or sooner if the next shooter has little health left. The box comes
/// from behind the shooter, who then has time to aim at it. The authoritative client chooses the bonus and notifies the opponent's client.
/// </summary>
public sealed class BonusesController : SingleBehaviour<BonusesController>, IObstacleControllerPart, IObstacleTurnHandler
{
    /// <summary>
    /// How many turns earlier than expected a bonus from the opponent's client may arrive. That client sends the bonus before this client
    /// has counted the turn, and the previous box may have left a turn earlier there.
    /// </summary>
    private const int TurnTolerance = 2;

    /// <summary>Minimum and maximum number of turns without a box before the next one appears.</summary>
    private static readonly Pair<int, int> turnInterval = new(5, 8);

    /// <summary>Range from which <see cref="healthThreshold"/> is randomly chosen at the start of the round.</summary>
    private static readonly Pair<float, float> healthThresholds = new(0.25f, 0.35f);

    /// <summary>Minimum and maximum height at which a box crosses the level, in world units.</summary>
    private static readonly Pair<float, float> boxHeights = new(7, 9.5f);

    /// <summary>All bonus types with their relative probabilities.</summary>
    private readonly (BonusEffectType Type, float Chance)[] bonusChances =
        [.. Enum.GetValues<BonusEffectType>().Select(static type => (type, BonusEffect.Create(type, ConfigProvider.GetBonusParams(type)).Chance))];

    private BonusBox? box;

    /// <summary>Number of turns since the previous box disappeared.</summary>
    private int turnsWithoutBox;

    private int turnsToWait;

    /// <summary>Health, as a fraction of the maximum, at or below which the next shooter gets a box without waiting.</summary>
    private float healthThreshold;

    public IObstacleTurnHandler TurnHandler => this;

    /// <summary>
    /// Whether a box is in play. False as soon as the box leaves, even if it hasn't been destroyed yet, because the opponent's client may
    /// already have sent the next one.
    /// </summary>
    private bool HasBox => box is { IsDestroyed: false, Spot: not null };

    public void Activate()
    {
        turnsToWait = Rnd.Random(turnInterval);
        healthThreshold = Rnd.Random(healthThresholds);
    }

    public void OnTurnPassed()
    {
        if (HasBox) return;
        turnsWithoutBox++;
        if (!RoundController.I.IsMaster) return;
        if (turnsWithoutBox < turnsToWait && RoundController.I.GetCurrentArcher().Health.Fraction > healthThreshold)
            return;
        var bonus = new BonusControllerSync(ChooseBonus(), (int)RoundController.I.GetCurrentArcher().Side, Rnd.Random(boxHeights));
        SpawnBonus(bonus.Bonus, bonus.RouteNum, bonus.Height);
        MsgRouter.Send(MsgCodeName.BonusControllerSync, bonus);
    }

    /// <summary>Returns whether a bonus from the opponent's client is plausible. Checks the timing, the route and the height.</summary>
    public bool CanSpawn(BonusControllerSync bonus) =>
        !HasBox && (turnsWithoutBox + TurnTolerance >= turnInterval.First || RoundController.I.GetCurrentArcher().Health.Fraction <= healthThresholds.Second)
        && bonus.RouteNum is (int)Side.Left or (int)Side.Right && bonus.Height >= boxHeights.First && bonus.Height <= boxHeights.Second;

    /// <summary>Creates a bonus box and sends it across the level.</summary>
    /// <param name="bonus">Type of bonus in the box.</param>
    /// <param name="route">The side that the box comes from, as a <see cref="Side"/> value.</param>
    /// <param name="height">Height at which the box crosses the level, in world units.</param>
    public void SpawnBonus(BonusEffectType bonus, int route, float height)
    {
        turnsWithoutBox = 0;
        turnsToWait = Rnd.Random(turnInterval);
        box = BonusBox.Create();
        box.Init(bonus);
        var spot = SpotController.Create($"Route_{route}", 0, height);
        spot.Attach(box, startMoving: true);
        if (spot.Transporter is LineTransporter transporter) transporter.Ended += box.OnRouteEnded;
        SoundManager.PlaySound("BonusComes", box.Transform.Position);
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    /// <summary>Picks a random bonus type, weighted by <see cref="BonusEffect.Chance"/>.</summary>
    private BonusEffectType ChooseBonus()
    {
        float remaining = Rnd.Random(0, bonusChances.Sum(static kind => kind.Chance));
        foreach (var (type, chance) in bonusChances)
        {
            remaining -= chance;
            if (remaining <= 0) return type;
        }
        return bonusChances[^1].Type;                       // only reached if rounding errors leave a remainder
    }
}
