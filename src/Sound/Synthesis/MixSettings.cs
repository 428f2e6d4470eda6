namespace Kelthorn.Sound.Synthesis;

/// <summary>Start time, volume and pan for mixing one sound into another.</summary>
/// <param name="StartSeconds">Time at which the added sound starts, in seconds from the beginning of the other sound.</param>
/// <param name="Gain">Volume factor. 1 leaves the volume unchanged.</param>
/// <param name="Pan">Position from -1 (left) to 1 (right).</param>
internal readonly record struct MixSettings(float StartSeconds, float Gain, float Pan)
{
    /// <summary>Settings with no delay, centred pan and unchanged volume.</summary>
    public static readonly MixSettings Default = new(0, 1, 0);
}
