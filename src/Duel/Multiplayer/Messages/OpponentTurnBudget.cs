using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Limits the health changes and status effects that the opponent's client can report during its turn, because that client may be modified.
/// Each shot, falling object or bonus raises the limits. Message channels check a change here before they apply it, and then record it.
/// </summary>
internal sealed class OpponentTurnBudget : MonoSingleton<OpponentTurnBudget>
{
    /// <summary>Maximum number of falling objects, such as birds, that can hit an archer in one turn.</summary>
    private const int MaxFallingHits = 2;

    /// <summary>Highest damage factor of any body part.</summary>
    private readonly float maxPartFactor = ConfigProvider.GetDamageFactors().Max(static part => part.Factor);

    private readonly CreateHealthHeartParams heartParams = (CreateHealthHeartParams)ConfigProvider.GetBonusParams(BonusEffectType.CreateHealthHeart)!;
    private readonly List<ExpectedEffect> expectedEffects = [];

    /// <summary>
    /// Healing bonuses that the opponent has collected but not used yet. Each restores some health immediately and adds a status effect.
    /// </summary>
    private readonly List<(float Health, ExpectedEffect Effect)> healingBonuses = [];

    /// <summary>Archers whose health may still change because of a bonus that affects both archers.</summary>
    private readonly HashSet<Archer> sharingArchers = [];

    /// <summary>Damage and healing that the opponent's client can still report in this turn, in health points.</summary>
    private float remainingDamage, remainingShieldDamage, remainingHealing;

    /// <summary>Whether the most recent bonus that affected both archers gives them equal health.</summary>
    private bool isEquality;

    /// <summary>Health that both archers have after a bonus that makes it equal. Null until the first archer's health changes.</summary>
    private float? equalHealth;

    private int fallCount;

    /// <summary>Status effect of the arrow that the opponent has shot in this turn, or null if it has none.</summary>
    private PostEffect? arrowEffect;

    /// <summary>The budget, or null if there is no remote opponent.</summary>
    public static OpponentTurnBudget? Current => MultiplayerStuff.HasRemoteOpponent ? I : null;

    /// <summary>Type of the arrow that the opponent has shot in this turn, or None.</summary>
    public ArrowheadType ShotArrowType { get; private set; } = ArrowheadType.None;

    /// <summary>
    /// Health that the most recent heart bonus took from this player's archer. The bonus puts this health into a heart, which must
    /// therefore contain at least as much.
    /// </summary>
    public float HealthGivenForHeart { get; private set; }

    private static Archer OwnArcher => RoundController.I.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);

    private static Archer OpponentArcher => RoundController.I.GetArcherByLocation(RemoteOpponent.ArcherLocation);

    /// <summary>Resets the budget for the opponent's next turn. Unused healing bonuses remain.</summary>
    public void BeginTurn()
    {
        remainingDamage = remainingShieldDamage = remainingHealing = 0;
        fallCount = 0;
        ShotArrowType = ArrowheadType.None;
        arrowEffect = null;
        expectedEffects.Clear();
        sharingArchers.Clear();
    }

    /// <summary>Allows all damage, healing and status effects that an arrow shot by the opponent can cause.</summary>
    public void ExpectHits(ArrowController arrow)
    {
        var arrowhead = arrow.Arrowhead;
        ShotArrowType = arrow.ArrowType;
        remainingDamage += arrowhead.GetMaxDamage(maxPartFactor);
        remainingShieldDamage += Math.Max(1, arrowhead.GetMaxDamage(headFactor: 1));
        remainingHealing += arrowhead.MaxHealing;
        arrowEffect = arrowhead.Effect;
        ExpectArrowEffect();
    }

    /// <summary>Allows damage from an object that the opponent's shot has brought down, such as a bird.</summary>
    /// <param name="damageFraction">Damage as a fraction of the archer's full health.</param>
    /// <param name="dependsOnBodyPart">Whether the damage depends on the body part that is hit.</param>
    /// <param name="hasEffect">Whether the object also passes on the status effect of the arrow that has hit it.</param>
    public void ExpectFall(float damageFraction, bool dependsOnBodyPart = false, bool hasEffect = false)
    {
        if (ShotArrowType == ArrowheadType.None || fallCount++ >= MaxFallingHits) return;

        float partFactor = dependsOnBodyPart ? maxPartFactor : 1;
        remainingDamage += ((damageFraction * OwnArcher.Health.Max).Round() * partFactor).Round();
        if (hasEffect) ExpectArrowEffect();
    }

    /// <summary>Allows the damage that a status effect does to an archer.</summary>
    public void ExpectEffectDamage(Archer archer, float amount)
    {
        if (archer == OwnArcher) remainingDamage += archer.GetHealthLoss(amount, BodyPart.None);
    }

    /// <summary>Allows a status effect caused by something other than the opponent's shot, such as a bonus.</summary>
    public void ExpectEffect(Archer archer, PostEffect effect) => expectedEffects.Add(new(archer, effect));

    /// <summary>Allows an archer to use a healing bonus, in this turn or a later one.</summary>
    /// <param name="archer">The archer who has collected the bonus.</param>
    /// <param name="health">Health that the bonus restores immediately.</param>
    /// <param name="effect">Status effect that restores more health in later turns.</param>
    public void ExpectHealing(Archer archer, float health, PostEffect effect)
    {
        if (archer == OpponentArcher && healingBonuses.Count < archer.Abilities.Count)
            healingBonuses.Add((health, new(archer, effect)));
    }

    /// <summary>Allows a bonus to change the health of both archers once.</summary>
    /// <param name="isEquality">
    /// True if the bonus gives both archers equal health, false if it takes health from both to create a heart.
    /// </param>
    public void ExpectSharing(bool isEquality)
    {
        sharingArchers.UnionWith([OwnArcher, OpponentArcher]);
        this.isEquality = isEquality;
        equalHealth = null;
        HealthGivenForHeart = 0;
    }

    public bool AllowsHit(Archer archer, float loss) => archer == OpponentArcher || loss <= remainingDamage;

    public void RecordHit(Archer archer, float loss) => remainingDamage -= archer == OpponentArcher ? 0 : loss;

    public bool AllowsHitOnShield(Archer archer, float loss) => archer == OpponentArcher || loss <= remainingShieldDamage;

    public void RecordHitOnShield(Archer archer, float loss) => remainingShieldDamage -= archer == OpponentArcher ? 0 : loss;

    /// <summary>Whether an archer's health may change by the given amount for any reason other than a hit.</summary>
    /// <param name="archer">The archer whose health changes.</param>
    /// <param name="change">The change in health, which is negative for a loss.</param>
    public bool AllowsHealthChange(Archer archer, float change)
    {
        if (IsUnlimited(archer, change) || IsSharedChange(archer, change)) return true;
        return archer == OpponentArcher && (change <= remainingHealing || healingBonuses.Exists(it => it.Health == change));
    }

    public void RecordHealthChange(Archer archer, float change)
    {
        if (IsUnlimited(archer, change)) return;

        if (IsSharedChange(archer, change))
        {
            sharingArchers.Remove(archer);
            if (!isEquality) HealthGivenForHeart = -change;
            return;
        }

        int used = healingBonuses.FindIndex(it => it.Health == change);
        if (change <= remainingHealing || used < 0) remainingHealing -= change;
        else
        {
            expectedEffects.Add(healingBonuses[used].Effect);
            healingBonuses.RemoveAt(used);
        }
    }

    public bool AllowsEffect(Archer archer, PostEffectStuff stuff, byte[]? subData) => expectedEffects.Exists(it => it.Matches(archer, stuff, subData));

    public void RecordEffect(Archer archer, PostEffectStuff stuff, byte[]? subData)
    {
        int index = expectedEffects.FindIndex(it => it.Matches(archer, stuff, subData));
        if (index >= 0) expectedEffects.RemoveAt(index);
    }

    protected override void Dispose() { }

    /// <summary>Allows the status effect of the opponent's arrow once, for either archer.</summary>
    private void ExpectArrowEffect()
    {
        if (arrowEffect is not null) expectedEffects.Add(new(null, arrowEffect));
    }

    /// <summary>Whether a health change is to the opponent's disadvantage. Such changes aren't limited.</summary>
    private static bool IsUnlimited(Archer archer, float change) => archer == OpponentArcher ? change <= 0 : change >= 0;

    /// <summary>Whether a health change is one that <see cref="ExpectSharing"/> has allowed.</summary>
    private bool IsSharedChange(Archer archer, float change)
    {
        if (!sharingArchers.Contains(archer)) return false;
        if (!isEquality) return change < 0 && -change <= heartParams.GetShare(archer.Health.Max);

        // The first of the two changes is reported while both archers still have their old health.
        equalHealth ??= ((OwnArcher.Health.Current + OpponentArcher.Health.Current) / 2).Round();
        return archer.Health.Current + change == equalHealth;
    }

    /// <summary>A status effect that the opponent's client may report once.</summary>
    /// <param name="Archer">The affected archer, or null if it can be either of them.</param>
    /// <param name="Stuff">Properties of the effect. The reported duration may be shorter.</param>
    /// <param name="SubData">Serialized data that is specific to the kind of effect.</param>
    private readonly record struct ExpectedEffect(Archer? Archer, PostEffectStuff Stuff, byte[]? SubData)
    {
        public ExpectedEffect(Archer? archer, PostEffect effect) : this(archer, effect.GetStuff(), effect.GetSubData()) { }

        /// <summary>Whether a reported effect matches this one.</summary>
        public bool Matches(Archer archer, PostEffectStuff stuff, byte[]? subData) =>
            (Archer ?? archer) == archer
            && stuff.Duration <= Stuff.Duration && stuff with { Duration = Stuff.Duration } == Stuff
            && subData.AsSpan().SequenceEqual(SubData);
    }
}
