namespace Kelthorn.Tools.Economy.Model;

/// <summary>An arrow type, with the values that determine its effect at each level.</summary>
/// <param name="Head">Arrowhead, which identifies the arrow type.</param>
/// <param name="Slot">Kind of quiver slot that the arrow needs.</param>
/// <param name="DamageFactor">Damage relative to a plain arrow. Both include the bow damage.</param>
/// <param name="Card">Card needed to upgrade the arrow.</param>
/// <param name="SpecialValues">
/// Other values that change with the level, such as an explosion radius. Each has a name and its values at the first and the maximum level.
/// </param>
internal sealed record ArrowKind(
    ArrowheadType Head, QuiverSlotType Slot, float DamageFactor, ResourceType Card, params (string Name, float From, float To)[] SpecialValues)
{
    /// <summary>Returns the arrow damage at the given level, excluding the bow damage.</summary>
    public int Damage(int level)
    {
        int bow = Tuning.Bow.At(level);
        return Math.Max(1, (int)MathF.Round(DamageFactor * (Tuning.PlainArrow.At(level) + bow)) - bow);
    }

    /// <summary>The entry in <see cref="SpecialValues"/> with the given name, interpolated for the given level.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="level">Level of the arrow, starting at 1.</param>
    public float this[string name, int level]
    {
        get
        {
            var (_, from, to) = SpecialValues.First(m => m.Name == name);
            return from + (to - from) * (level - 1) / (Tuning.MaxLevel - 1);
        }
    }

    /// <summary>
    /// Returns the entry in <see cref="SpecialValues"/> with the given name at the given level, rounded down to an integer.
    /// </summary>
    public int Count(string name, int level) => (int)(this[name, level] + 0.01f); // 0.01 makes up for rounding errors in the interpolation
}
