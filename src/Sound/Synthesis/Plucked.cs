namespace Kelthorn.Sound.Synthesis;

/// <summary>A string, pulled aside at a point and let go. Bright 0 is a finger, 1 a thin pick.</summary>
internal sealed class Plucked : Source
{
    private readonly float[] line;
    private readonly float loss, soft, tune;
    private float last, before, tuned;
    private int at;

    /// <param name="hz">Its pitch.</param>
    /// <param name="ring">Seconds until it is 60 dB softer.</param>
    /// <param name="bright">How hard the edge is that pulls it.</param>
    /// <param name="pick">Where along its length it is pulled, 0 to 1.</param>
    public Plucked(float hz, float ring, float bright, float pick)
    {
        soft = .5f * (1 - .9f * MathF.Sqrt(bright));
        float period = Synth.Rate / hz - soft;
        int length = Math.Max(2, (int)(period - .3f));
        tune = (1 - (period - length)) / (1 + (period - length));
        loss = MathF.Pow(.001f, 1 / (hz * ring));
        line = new float[length];
        for (int i = 0; i < length; i++)
        {
            float x = (i + .5f) / length;
            float shape = x < pick ? x / pick : (1 - x) / (1 - pick), slope = x < pick ? 1 - pick : -pick;
            line[i] = (1 - bright) * (2 * shape - 1) + bright * slope;
        }
    }

    public override bool Fades => true;

    public override float Next(float hz)
    {
        float x = line[at], damped = (1 - soft) * x + soft * last;
        last = x;
        tuned = tune * (damped - tuned) + before + Synth.Tiny;          // a delay of less than a sample
        before = damped;
        line[at] = tuned * loss;
        at = (at + 1) % line.Length;
        return x;
    }
}
