namespace Kelthorn.Tools.Economy.Duels;

/// <summary>An archer in a simulated duel.</summary>
internal sealed class Fighter(int heart, int shield, int bow, IAim aim, params ArrowStack[] arrows)
{
    private readonly float maxHealth = Tuning.Health.At(heart);

    public IAim Aim { get; } = aim;

    public ArrowStack[] Arrows { get; } = arrows;

    /// <summary>Arrow types that the archer needs for quests.</summary>
    public IReadOnlyList<ArrowheadType> QuestArrows { get; } = [];

    /// <summary>Bow damage, added to the damage of every arrow.</summary>
    public int BowDamage { get; } = Tuning.Bow.At(bow);

    public float Health { get; private set; } = Tuning.Health.At(heart);

    public float Shield { get; private set; } = Tuning.Shield.At(shield);

    /// <summary>
    /// Number of remaining turns in which ice or an electric shock makes the archer less accurate. 0 or less if there is no such effect.
    /// </summary>
    public int HinderedTurns { get; set; }

    // Statistics for quests and reports

    public int Shots { get; set; }

    public int Hits { get; set; }

    public int HeadShots { get; set; }

    /// <summary>Number of shots, by arrow type.</summary>
    public Dictionary<ArrowheadType, int> ShotsByArrow { get; } = [];

    /// <summary>Damage to the opponent's health, by arrow type.</summary>
    public Dictionary<ArrowheadType, float> DamageByArrow { get; } = [];

    /// <summary>Creates an archer with the best arrows that fit into the quiver.</summary>
    /// <param name="levels">Upgrade levels of the archer's equipment.</param>
    /// <param name="aim">How the archer aims.</param>
    /// <param name="random">Random number generator for choosing one of the arrow types in the quiver.</param>
    /// <param name="questArrows">Arrow types that the archer needs for quests, starting with the oldest quest.</param>
    public Fighter(UpgradeLevels levels, IAim aim, Random random, params IReadOnlyList<ArrowheadType> questArrows)
        : this(levels.Heart, levels.Shield, levels.Bow, aim, ArrowStack.FillQuiver(levels, random, questArrows)) => QuestArrows = questArrows;

    /// <summary>Reduces the archer's health. A negative amount heals the archer.</summary>
    public void Hurt(float amount) => Health = Math.Clamp(Health - MathF.Round(amount), 0, maxHealth);

    public void HurtShield(float amount) => Shield = Math.Max(0, Shield - amount);
}
