namespace Kelthorn.Battle;

/// <summary>A value that can be temporarily changed by modifiers. Never negative.</summary>
public sealed class ModifiableStat(float value)
{
    private readonly Dictionary<object, float> modifiers = [];

    /// <summary>Adds a number to the value until the modifier is removed. Does nothing if the source already has a modifier.</summary>
    public void AddModifier(object source, float modifier) => modifiers.TryAdd(source, modifier);

    public void RemoveModifier(object source) => modifiers.Remove(source);

    public float GetValue() => Math.Clamp(value + modifiers.Values.Sum(), 0, float.MaxValue);

    public static implicit operator float(ModifiableStat stat) => stat.GetValue();

    public static explicit operator int(ModifiableStat stat) => (int)stat.GetValue();
}
