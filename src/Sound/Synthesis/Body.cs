namespace Kelthorn.Sound.Synthesis;

/// <summary>A body that was struck: each of its partials rings by itself.</summary>
internal sealed class Body : Source
{
    private readonly float[] turn, fade, one, two;
    private readonly float blow;
    private float time;

    /// <param name="partials">What it is made of.</param>
    /// <param name="hz">Pitch of the lowest partial.</param>
    /// <param name="ring">Seconds until that is 60 dB softer.</param>
    /// <param name="hard">The mallet: 0 is felt, 1 is steel.</param>
    public Body(Partial[] partials, float hz, float ring, float hard)
    {
        partials = [.. partials.Where(p => p.Ratio * hz < 20000)];
        blow = .0001f * MathF.Pow(40, 1 - hard);            // seconds that the mallet stays on it
        (turn, fade, one, two) = (new float[partials.Length], new float[partials.Length], new float[partials.Length], new float[partials.Length]);
        for (int i = 0; i < partials.Length; i++)
        {
            float angle = MathF.Tau * hz * partials[i].Ratio / Synth.Rate;
            float loss = MathF.Pow(.001f, 1 / (ring * partials[i].Ring * Synth.Rate));
            float late = blow * hz * partials[i].Ratio;     // a long blow doesn't wake fast partials
            turn[i] = 2 * loss * MathF.Cos(angle);
            fade[i] = loss * loss;
            two[i] = -MathF.Pow(10, partials[i].Gain / 20) * MathF.Sin(angle) / (1 + late * late * 4);
        }
    }

    public override bool Fades => true;

    public override float Next(float hz)
    {
        float sum = 0;
        for (int i = 0; i < turn.Length; i++)
        {
            float y = turn[i] * one[i] - fade[i] * two[i] + Synth.Tiny;
            two[i] = one[i];
            one[i] = y;
            sum += y;
        }
        time += 1f / Synth.Rate;
        return sum * Math.Min(1, time / blow);
    }
}
