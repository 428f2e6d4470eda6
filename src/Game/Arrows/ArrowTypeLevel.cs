namespace Kelthorn.Arrows;

/// <summary>The arrows of one kind that an archer has in a battle.</summary>
/// <param name="amount">Below 0 for as many as he likes.</param>
public sealed class ArrowTypeLevel(ArrowheadType type, int level, int amount)
{
    private int amount = amount;

    public ArrowheadType ArrowType => type;

    /// <summary>Shot so far.</summary>
    public int Shots { get; set; }

    public int GetLevel() => level;

    public int GetAmount() => amount;

    public bool IsUnlimited() => amount < 0;

    public void Spend(int count)
    {
        if (!IsUnlimited()) amount = Math.Max(0, amount - count);
    }
}
