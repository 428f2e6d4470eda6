namespace Kelthorn.Sound.Synthesis;

/// <summary>A struck object. Each of its partials is a resonator that rings and decays by itself.</summary>
internal sealed class Body : Source
{
    // Each partial computes its next sample from its previous one and the one before that.
    private readonly float[] turn;
    private readonly float[] fade;
    private readonly float[] one;
    private readonly float[] two;

    /// <summary>How long the mallet touches the object, in seconds.</summary>
    private readonly float blow;

    private float time;

    /// <param name="partials">Partials of the object's material.</param>
    /// <param name="hz">Pitch. The partials' frequencies are multiples of it.</param>
    /// <param name="ring">Time until a partial with a ring factor of 1 is 60 dB softer, in seconds.</param>
    /// <param name="hard">Hardness of the mallet, from 0 (felt) to 1 (steel).</param>
    public Body(Partial[] partials, float hz, float ring, float hard)
    {
        const float maxAudibleHz = 20000;

        partials = [.. partials.Where(p => p.Ratio * hz < maxAudibleHz)];
        blow = .0001f * MathF.Pow(40, 1 - hard);
        turn = new float[partials.Length];
        fade = new float[partials.Length];
        one = new float[partials.Length];
        two = new float[partials.Length];

        for (int i = 0; i < partials.Length; i++)
        {
            float angle = MathF.Tau * hz * partials[i].Ratio / Synth.Rate;
            float loss = MathF.Pow(.001f, 1 / (ring * partials[i].Ring * Synth.Rate));
            turn[i] = 2 * loss * MathF.Cos(angle);
            fade[i] = loss * loss;

            // A mallet that touches the object for many cycles of a partial hardly excites that partial.
            float contactCycles = blow * hz * partials[i].Ratio;
            two[i] = -MathF.Pow(10, partials[i].Gain / 20) * MathF.Sin(angle) / (1 + contactCycles * contactCycles * 4);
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
