namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Sound source for a struck object, such as a piece of wood or a bell. Each <see cref="Partial"/> rings and decays separately.
/// </summary>
internal sealed class StruckBody : Source
{
    // Each partial computes its next sample from its previous two.
    private readonly float[] previousWeights;
    private readonly float[] olderWeights;
    private readonly float[] previousSamples;
    private readonly float[] olderSamples;

    /// <summary>How long the mallet touches the object, in seconds.</summary>
    private readonly float contactSeconds;

    private float time;

    /// <param name="partials">Partials of the object's material.</param>
    /// <param name="hz">Pitch. The partials' frequencies are multiples of it.</param>
    /// <param name="ringSeconds">Time until a partial with a ring factor of 1 has faded by 60 dB, in seconds.</param>
    /// <param name="hardness">Hardness of the mallet, from 0 (felt) to 1 (steel).</param>
    public StruckBody(Partial[] partials, float hz, float ringSeconds, float hardness)
    {
        const float maxAudibleHz = 20000;

        partials = [.. partials.Where(p => p.Ratio * hz < maxAudibleHz)];
        contactSeconds = .0001f * MathF.Pow(40, 1 - hardness);
        previousWeights = new float[partials.Length];
        olderWeights = new float[partials.Length];
        previousSamples = new float[partials.Length];
        olderSamples = new float[partials.Length];

        for (int i = 0; i < partials.Length; i++)
        {
            float angle = MathF.Tau * hz * partials[i].Ratio / Synth.SampleRate;
            float loss = MathF.Pow(.001f, 1 / (ringSeconds * partials[i].RingFactor * Synth.SampleRate));
            previousWeights[i] = 2 * loss * MathF.Cos(angle);
            olderWeights[i] = loss * loss;

            // A mallet that touches the object for many cycles of a partial hardly excites that partial.
            float contactCycles = contactSeconds * hz * partials[i].Ratio;
            olderSamples[i] = -MathF.Pow(10, partials[i].Gain / 20) * MathF.Sin(angle) / (1 + contactCycles * contactCycles * 4);
        }
    }

    public override bool DecaysByItself => true;

    public override float Next(float hz)
    {
        float sum = 0;
        for (int i = 0; i < previousWeights.Length; i++)
        {
            float y = previousWeights[i] * previousSamples[i] - olderWeights[i] * olderSamples[i] + Synth.Tiny;
            olderSamples[i] = previousSamples[i];
            previousSamples[i] = y;
            sum += y;
        }

        time += 1f / Synth.SampleRate;
        return sum * Math.Min(1, time / contactSeconds);
    }
}
