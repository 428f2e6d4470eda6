namespace Kelthorn.Sound.Synthesis;

/// <summary>Short clicks at random times, for crackling, sand or sparks. The pitch is the average number of clicks per second.</summary>
internal sealed class Grains(Random random) : Source
{
    private const float Length = .0004f;                    // seconds

    private readonly Noise noise = new(random);

    /// <summary>Volume of the current click. Falls from 1 to 0.</summary>
    private float left;

    public override float Next(float hz)
    {
        left = Math.Max(left - 1 / (Length * Synth.Rate), 0);
        if (Math.Abs(noise.Next()) < hz / Synth.Rate) left = 1;
        return left * noise.Next() * 2;
    }
}
