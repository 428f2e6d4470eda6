namespace Kelthorn.Sound.Synthesis;

/// <summary>Sound source that generates white noise.</summary>
internal sealed class Noise(Random random) : Source
{
    private uint state = (uint)random.Next(1, int.MaxValue);

    public override float Next(float hz) => Next();

    /// <summary>Returns the next random value, from -1 to 1.</summary>
    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (int)state / 2147483648f;
    }
}
