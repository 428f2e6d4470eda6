namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Sound source for crackling, sand or sparks: short clicks at random times. The pitch is the average number of clicks per second.
/// </summary>
internal sealed class Grains(Random random) : Source
{
    private const float ClickSeconds = .0004f;

    private readonly Noise noise = new(random);

    /// <summary>Volume of the current click. Falls from 1 to 0.</summary>
    private float clickVolume;

    public override float Next(float hz)
    {
        clickVolume = Math.Max(clickVolume - 1 / (ClickSeconds * Synth.SampleRate), 0);
        if (Math.Abs(noise.Next()) < hz / Synth.SampleRate) clickVolume = 1;
        return clickVolume * noise.Next() * 2;
    }
}
