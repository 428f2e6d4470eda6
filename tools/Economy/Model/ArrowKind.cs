namespace Kelthorn.Tools.Economy.Model;

/// <summary>A type of arrow, with the values that determine its effect at each level.</summary>
/// <param name="Head">Type of the arrow.</param>
/// <param name="Slot">Kind of quiver slot that the arrow needs.</param>
/// <param name="DamageFactor">Damage relative to a plain arrow. Both include the bow's damage.</param>
/// <param name="Card">Upgrade card of the arrow.</param>
/// <param name="SpecialValues">
/// Other values that grow with the level, such as the radius of an explosion. Each has a name and its values at the first and last level.
/// </param>
internal sealed record ArrowKind(ArrowheadType Head, QuiverSlotType Slot, float DamageFactor, ResourceType Card, params (string Name, float From, float To)[] SpecialValues)
{
    /// <summary>Returns the damage that the arrow adds to the bow's damage.</summary>
    public int Damage(int level)
    {
        int bow = Tuning.Bow.At(level);
        return Math.Max(1, (int)MathF.Round(DamageFactor * (Tuning.PlainArrow.At(level) + bow)) - bow);
    }

    /// <summary>One of the <see cref="SpecialValues"/> at a certain level.</summary>
    /// <param name="name">Name of the value.</param>
    /// <param name="level">Level of the arrow, starting at 1.</param>
    public float this[string name, int level]
    {
        get
        {
            var (_, from, to) = SpecialValues.First(m => m.Name == name);
            return from + (to - from) * (level - 1) / (Tuning.MaxLevel - 1);
        }
    }

    /// <summary>Returns one of the <see cref="SpecialValues"/> at a certain level, rounded down to an integer.</summary>
    public int Count(string name, int level) => (int)(this[name, level] + 0.01f); // 0.01 makes up for rounding errors in the interpolation
}
