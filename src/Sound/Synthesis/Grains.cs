namespace Kelthorn.Sound.Synthesis;

/// <summary>Single clicks at random times, so many a second as the pitch says: crackle, sand, sparks.</summary>
internal sealed class Grains(Random random) : Source
{
    private const float Length = .0004f;                    // seconds of one click

    private readonly Noise noise = new(random);
    private float left;

    public override float Next(float hz)
    {
        left = Math.Max(left - 1 / (Length * Synth.Rate), 0);
        if (Math.Abs(noise.Next()) < hz / Synth.Rate) left = 1;
        return left * noise.Next() * 2;
    }
}
