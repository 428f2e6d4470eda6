namespace Kelthorn.Battle;

/// <summary>A number that others add to for a while. Never below 0.</summary>
public sealed class ModifiableStat(float value)
{
    private readonly Dictionary<object, float> modifiers = [];

    /// <summary>Each source has one; a second is refused.</summary>
    public void AddModifier(object source, float modifier) => modifiers.TryAdd(source, modifier);

    public void RemoveModifier(object source) => modifiers.Remove(source);

    public float GetValue() => Math.Clamp(value + modifiers.Values.Sum(), 0, float.MaxValue);

    public static implicit operator float(ModifiableStat stat) => stat.GetValue();

    public static explicit operator int(ModifiableStat stat) => (int)stat.GetValue();
}
