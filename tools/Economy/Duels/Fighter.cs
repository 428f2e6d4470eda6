namespace Kelthorn.Tools.Economy.Duels;

internal sealed class Fighter(int heart, int shield, int bow, IAim aim, params Stack[] arrows)
{
    private readonly float mostHealth = Dials.Health.At(heart);

    public IAim Aim { get; } = aim;
    public Stack[] Arrows { get; } = arrows;
    public IReadOnlyList<ArrowheadType> Wanted { get; } = [];
    public int BowDamage { get; } = Dials.Bow.At(bow);
    public float Health { get; private set; } = Dials.Health.At(heart);
    public float Shield { get; private set; } = Dials.Shield.At(shield);

    /// <summary>Turns for which ice or a shock spoils the aim.</summary>
    public int Hindered { get; set; }

    // What quests and reports count
    public int Shots { get; set; }
    public int Hits { get; set; }
    public int HeadShots { get; set; }
    public Dictionary<ArrowheadType, int> Loosed { get; } = [];
    public Dictionary<ArrowheadType, float> Dealt { get; } = [];

    /// <param name="wanted">Arrows that his quests ask for, the oldest quest first.</param>
    public Fighter(Levels own, IAim aim, Random chance, params IReadOnlyList<ArrowheadType> wanted) : this(own.Heart, own.Shield, own.Bow, aim, Stack.Fill(own, chance, wanted)) =>
        Wanted = wanted;

    public void Hurt(float amount) => Health = Math.Clamp(Health - MathF.Round(amount), 0, mostHealth);
    public void HurtShield(float amount) => Shield = Math.Max(0, Shield - amount);
}
