namespace Morvek.Common;

/// <summary>
/// Set of 32 bit flags, such as damage types or collision layers. Flag indices range from 0 to 31, and higher ones wrap around.
/// </summary>
public struct BitMask : IEquatable<BitMask>
{
    private int container;

    public BitMask(bool defaultValue) => container = defaultValue ? -1 : 0;

    public BitMask(params ReadOnlySpan<int> flags)
    {
        foreach (int flag in flags) AddFlag(flag);
    }

    public bool this[int index]
    {
        readonly get => ContainsFlag(index);
        set
        {
            if (value) AddFlag(index);
            else RemoveFlag(index);
        }
    }

    public void AddFlag(int index) => container |= 1 << index;

    public void RemoveFlag(int index) => container &= ~(1 << index);

    public readonly bool ContainsFlag(int index) => (container & 1 << index) != 0;

    public void AddAll() => container = -1;

    public void RemoveAll() => container = 0;

    public void InvertAll() => container = ~container;

    public readonly bool[] ToBitArray()
    {
        var bits = new bool[32];
        for (int i = 0; i < bits.Length; i++) bits[i] = ContainsFlag(i);
        return bits;
    }

    public readonly bool Equals(BitMask other) => container == other.container;

    public override readonly bool Equals(object? obj) => obj is BitMask other && Equals(other);

    public override readonly int GetHashCode() => container.GetHashCode();

    public static bool operator ==(BitMask a, BitMask b) => a.Equals(b);

    public static bool operator !=(BitMask a, BitMask b) => !a.Equals(b);

    public static BitMask operator &(BitMask a, BitMask b) => a.container & b.container;

    public static BitMask operator |(BitMask a, BitMask b) => a.container | b.container;

    public static BitMask operator ^(BitMask a, BitMask b) => a.container ^ b.container;

    public static BitMask operator ~(BitMask mask) => ~mask.container;

    public static implicit operator BitMask(int container) => new() { container = container };

    public static implicit operator int(BitMask mask) => mask.container;
}
