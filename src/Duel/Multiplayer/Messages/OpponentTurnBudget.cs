using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// What the other player's game can still tell of his turn: to this player's archer he does no more harm than his shot can do, with what falls out of the level and what lasts on
/// the archer; to his own he does no more good than he has won. Channels ask first, and enter what they carry out. Harm to himself and good to his rival nobody counts.
/// </summary>
internal sealed class OpponentTurnBudget : MonoSingleton<OpponentTurnBudget>
{
    /// <summary>Birds and the like that fall on somebody in one turn.</summary>
    private const int MaxFallingHits = 2;

    private readonly float head = ConfigProvider.GetDamageFactors().Max(static part => part.Factor);
    private readonly CreateHealthHeartParams heart = (CreateHealthHeartParams)ConfigProvider.GetBonusParams(BonusEffectType.CreateHealthHeart)!;
    private readonly List<ExpectedEffect> effects = [];
    private readonly List<(float Health, ExpectedEffect Effect)> remedies = [];
    private readonly HashSet<Archer> sharers = [];
    private float harm, shieldHarm, healing;
    private bool isEquality;
    private float? even;
    private int falls;

    /// <summary>Nothing where no other player's game speaks.</summary>
    public static OpponentTurnBudget? Current => MultiplayerStuff.HasRemoteOpponent ? I : null;

    /// <summary>What he has shot in this turn.</summary>
    public ArrowheadType Shot { get; private set; } = ArrowheadType.None;

    /// <summary>Health that this player has given for the last heart. It can't be worth less.</summary>
    public float Given { get; private set; }

    private static Archer Own => RoundController.I.GetArcherByLocation(MultiplayerStuff.I.OwnLocation);

    private static Archer His => RoundController.I.GetArcherByLocation(RemoteOpponent.Place);

    /// <summary>His next turn has come.</summary>
    public void BeginTurn()
    {
        (harm, shieldHarm, healing, falls, Shot) = (0, 0, 0, 0, ArrowheadType.None);
        effects.Clear();
        sharers.Clear();
    }

    public void ExpectHits(ArrowController arrow)
    {
        var arrowhead = arrow.Arrowhead;
        Shot = arrow.ArrowType;
        harm += arrowhead.GetMaxDamage(head);
        shieldHarm += Math.Max(1, arrowhead.GetMaxDamage(head: 1));
        healing += arrowhead.MaxHealing;
        if (arrowhead.Effect is { } effect) effects.Add(new(null, effect));
    }

    /// <summary>His shot has brought something down that can hurt whom it meets.</summary>
    /// <param name="share">Of his full health.</param>
    /// <param name="findsParts">It hurts more on the head.</param>
    public void ExpectFall(float share, bool findsParts = false)
    {
        if (Shot != ArrowheadType.None && falls++ < MaxFallingHits) harm += ((share * Own.Health.Max).Round() * (findsParts ? head : 1)).Round();
    }

    /// <summary>What lasts on an archer costs him health.</summary>
    public void ExpectWound(Archer archer, float amount)
    {
        if (archer == Own) harm += archer.GetLoss(amount, BodyPart.None);
    }

    /// <summary>A bonus has brought it.</summary>
    public void ExpectEffect(Archer archer, PostEffect effect) => effects.Add(new(archer, effect));

    /// <summary>Somebody has won a healing that he uses when he likes.</summary>
    /// <param name="archer">Who.</param>
    /// <param name="health">That it brings at once.</param>
    /// <param name="effect">That brings more later.</param>
    public void ExpectHealing(Archer archer, float health, PostEffect effect)
    {
        if (archer == His && remedies.Count < archer.Abilities.Count) remedies.Add((health, new(archer, effect)));
    }

    /// <summary>Both archers give some health.</summary>
    /// <param name="isEquality">The one who has more gives the other half of that; else both give for a heart.</param>
    public void ExpectSharing(bool isEquality)
    {
        sharers.UnionWith([Own, His]);
        (this.isEquality, even, Given) = (isEquality, null, 0);
    }

    public bool AllowsHit(Archer archer, float loss) => archer == His || loss <= harm;

    public void EnterHit(Archer archer, float loss) => harm -= archer == His ? 0 : loss;

    public bool AllowsHitOnShield(Archer archer, float loss) => archer == His || loss <= shieldHarm;

    public void EnterHitOnShield(Archer archer, float loss) => shieldHarm -= archer == His ? 0 : loss;

    /// <param name="archer">Whose health changes, but not by a hit.</param>
    /// <param name="change">Below 0 if he loses some.</param>
    public bool AllowsChange(Archer archer, float change) =>
        IsUncounted(archer, change) || IsShare(archer, change) || (archer == His && (change <= healing || remedies.Exists(it => it.Health == change)));

    public void RecordHealthChange(Archer archer, float change)
    {
        if (IsUncounted(archer, change)) return;
        if (IsShare(archer, change))
        {
            sharers.Remove(archer);
            if (!isEquality) Given = -change;
            return;
        }
        int used = remedies.FindIndex(it => it.Health == change);
        if (change <= healing || used < 0) healing -= change;
        else
        {
            effects.Add(remedies[used].Effect);
            remedies.RemoveAt(used);
        }
    }

    public bool AllowsEffect(Archer archer, PostEffectStuff stuff, byte[]? subData) => effects.Exists(it => it.Covers(archer, stuff, subData));

    public void EnterEffect(Archer archer, PostEffectStuff stuff, byte[]? subData)
    {
        if (effects.FindIndex(it => it.Covers(archer, stuff, subData)) is >= 0 and var expected) effects.RemoveAt(expected);
    }

    protected override void Dispose() { }

    private static bool IsUncounted(Archer archer, float change) => archer == His ? change <= 0 : change >= 0;

    /// <summary>The first change is told while both still have what they had.</summary>
    private bool IsShare(Archer archer, float change)
    {
        if (!sharers.Contains(archer)) return false;
        if (!isEquality) return change < 0 && -change <= heart.GetShare(archer.Health.Max);
        even ??= ((Own.Health.Current + His.Health.Current) / 2).Round();
        return archer.Health.Current + change == even;
    }

    /// <summary>As it will be told.</summary>
    /// <param name="Archer">Null if it can befall either, but only one.</param>
    private readonly record struct ExpectedEffect(Archer? Archer, PostEffectStuff Stuff, byte[]? SubData)
    {
        public ExpectedEffect(Archer? archer, PostEffect effect) : this(archer, effect.GetStuff(), effect.GetSubData()) { }

        public bool Covers(Archer archer, PostEffectStuff stuff, byte[]? subData) =>
            (Archer ?? archer) == archer && stuff.Duration <= Stuff.Duration && stuff with { Duration = Stuff.Duration } == Stuff && subData.AsSpan().SequenceEqual(SubData);
    }
}
