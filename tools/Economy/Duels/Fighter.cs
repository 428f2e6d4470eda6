namespace Kelthorn.Tools.Economy.Duels;

/// <summary>An archer in a simulated duel.</summary>
internal sealed class Fighter(int heart, int shield, int bow, IAim aim, params Stack[] arrows)
{
    private readonly float mostHealth = Dials.Health.At(heart);

    public IAim Aim { get; } = aim;

    public Stack[] Arrows { get; } = arrows;

    /// <summary>Arrows that the archer needs for quests.</summary>
    public IReadOnlyList<ArrowheadType> Wanted { get; } = [];

    /// <summary>Damage that the bow adds to every arrow.</summary>
    public int BowDamage { get; } = Dials.Bow.At(bow);

    public float Health { get; private set; } = Dials.Health.At(heart);

    public float Shield { get; private set; } = Dials.Shield.At(shield);

    /// <summary>Number of turns for which ice or a shock still spoils the aim. Zero or less if nothing does.</summary>
    public int Hindered { get; set; }

    // Statistics for quests and reports

    public int Shots { get; set; }

    public int Hits { get; set; }

    public int HeadShots { get; set; }

    /// <summary>Number of shots with each arrow.</summary>
    public Dictionary<ArrowheadType, int> Loosed { get; } = [];

    /// <summary>Damage to the opponent's health by each arrow.</summary>
    public Dictionary<ArrowheadType, float> Dealt { get; } = [];

    /// <summary>Creates an archer with the best arrows that fit into the quiver.</summary>
    /// <param name="own">Levels of the archer's equipment.</param>
    /// <param name="aim">How the archer aims.</param>
    /// <param name="chance">Random generator that chooses the remaining arrow.</param>
    /// <param name="wanted">Arrows that the archer needs for quests, starting with the oldest quest.</param>
    public Fighter(Levels own, IAim aim, Random chance, params IReadOnlyList<ArrowheadType> wanted)
        : this(own.Heart, own.Shield, own.Bow, aim, Stack.Fill(own, chance, wanted)) => Wanted = wanted;

    /// <summary>Reduces the archer's health. A negative amount heals the archer.</summary>
    public void Hurt(float amount) => Health = Math.Clamp(Health - MathF.Round(amount), 0, mostHealth);

    public void HurtShield(float amount) => Shield = Math.Max(0, Shield - amount);
}
