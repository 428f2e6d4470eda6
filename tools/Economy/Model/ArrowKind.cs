namespace Kelthorn.Tools.Economy.Model;

/// <summary>One kind of arrow.</summary>
/// <param name="Share">How much of a plain arrow's damage it does.</param>
/// <param name="More">What else grows from its first level to its last.</param>
internal sealed record ArrowKind(ArrowheadType Head, QuiverSlotType Slot, float Share, ResourceType Card, params (string Name, float From, float To)[] More)
{
    /// <summary>Without the bow's.</summary>
    public int Damage(int level)
    {
        int bow = Dials.Bow.At(level);
        return Math.Max(1, (int)MathF.Round(Share * (Dials.PlainArrow.At(level) + bow)) - bow);
    }

    public float this[string name, int level]
    {
        get
        {
            var (_, from, to) = More.First(m => m.Name == name);
            return from + (to - from) * (level - 1) / (Dials.Levels - 1);
        }
    }

    /// <summary>The same in whole things. The hundredth makes up for what the division loses.</summary>
    public int Count(string name, int level) => (int)(this[name, level] + 0.01f);
}
