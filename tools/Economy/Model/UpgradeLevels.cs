namespace Kelthorn.Tools.Economy.Model;

/// <summary>A player's upgrade levels. An arrow that the player doesn't own has level 0.</summary>
internal sealed class UpgradeLevels
{
    private readonly int[] arrows = new int[ArrowKinds.Heads.Length];

    public int Heart { get; set; } = 1;
    public int Shield { get; set; } = 1;
    public int Bow { get; set; } = 1;
    public int Flag { get; set; } = 1;

    public int this[ArrowheadType head]
    {
        get => arrows[(int)head];
        set => arrows[(int)head] = value;
    }

    public UpgradeLevels Copy()
    {
        var copy = new UpgradeLevels { Heart = Heart, Shield = Shield, Bow = Bow, Flag = Flag };
        arrows.CopyTo(copy.arrows, 0);
        return copy;
    }
}
