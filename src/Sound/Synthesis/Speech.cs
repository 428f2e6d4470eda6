namespace Kelthorn.Sound.Synthesis;

/// <summary>The voice of the wisplings: a buzzing tone and breath, filtered by the resonances of a small head.</summary>
internal sealed class Speech : Source
{
    private const int Resonances = 5;

    private readonly List<(Phoneme Phoneme, float End)> text;
    private readonly float size;
    private readonly float strain;
    private readonly float breath;

    private readonly Noise noise;
    private readonly Wave throat;
    private readonly Filter hiss = new(FilterKind.Band);
    private readonly Filter tilt = new(FilterKind.Low);

    // Each resonance computes its next sample from its previous one and the one before that.
    private readonly float[] b = new float[Resonances];
    private readonly float[] c = new float[Resonances];
    private readonly float[] one = new float[Resonances];
    private readonly float[] two = new float[Resonances];

    /// <summary>
    /// Current resonances of the mouth in Hz (three), then the current volumes of vocal cords, breath and hissing. These values glide from
    /// one phoneme to the next.
    /// </summary>
    private readonly float[] now = new float[6];

    private float time;
    private float growl;
    private float hissHz;
    private float waver;
    private float mouth;
    private float pitch;
    private int at;
    private int count;

    /// <param name="say">Letters with their lengths; see <see cref="Phoneme.Read"/>.</param>
    /// <param name="size">Factor for all resonances. 1 sounds like a man, and 1.5 like a wispling.</param>
    /// <param name="strain">How strained the voice is, from 0 to 1. A strained voice rattles.</param>
    /// <param name="breath">Volume of the breath that accompanies the voice.</param>
    /// <param name="random">Random number generator.</param>
    public Speech(string say, float size, float strain, float breath, Random random)
    {
        (this.size, this.strain, this.breath) = (size, strain, breath);
        noise = new(random);
        throat = new("saw", random.NextSingle(), .5f);
        text = Phoneme.Read(say);

        // Start silently, with the mouth already in the shape of the first phoneme.
        Aim(1);
        now[3] = now[4] = now[5] = 0;
    }

    public float Seconds => text[^1].End;

    public override float Next(float hz)
    {
        const int shapeInterval = 32;                       // samples between two updates of the mouth

        pitch = hz;
        if (count++ % shapeInterval == 0) Aim(.03f);
        time += 1f / Synth.Rate;
        float air = noise.Next();
        float exhaustion = Math.Max(0, time / Seconds * 2 - 1);     // rises from 0 to 1 in the second half

        // The pitch is never quite steady, and drops when the breath runs out.
        waver += .0007f * (air * 1.2f - waver);
        hz *= 1 + waver - .05f * exhaustion * exhaustion * exhaustion;

        // A strained voice rattles at half its pitch.
        growl = (growl + hz / 2 / Synth.Rate) % 1;
        float rattle = 1 - strain * .5f * (1 + MathF.Sin(MathF.Tau * growl)) + waver * 6;
        float hum = -tilt.Next(throat.Next(hz)) * rattle * (1 - .7f * exhaustion * exhaustion);

        float voiceVolume = now[3];
        float breathVolume = now[4] + breath * voiceVolume;
        float x = Resonate(hum * voiceVolume + air * breathVolume * .5f);
        float bright = x + 9 * (x - mouth);                 // high frequencies leave the mouth more easily
        mouth = x;
        return bright + hiss.Next(air) * now[5];
    }

    private float Resonate(float x)
    {
        for (int i = 0; i < Resonances; i++)
        {
            float y = (1 - b[i] - c[i]) * x + b[i] * one[i] + c[i] * two[i] + Synth.Tiny;
            two[i] = one[i];
            one[i] = x = y;
        }
        return x;
    }

    /// <summary>Moves the mouth towards the shape of the current phoneme.</summary>
    /// <param name="share">Fraction of the remaining difference to move. 1 reaches the new shape immediately.</param>
    private void Aim(float share)
    {
        const float lead = .02f;                            // seconds by which the mouth moves ahead of the sound

        while (at < text.Count - 1 && time > text[at].End - lead) at++;
        var phoneme = text[at].Phoneme;
        var shape = phoneme.Name == 'h' && at + 1 < text.Count ? text[at + 1].Phoneme : phoneme;       // an "h" takes the mouth shape of the next letter

        ReadOnlySpan<float> target = [shape.One, shape.Two, shape.Three, phoneme.Throat, phoneme.Breath, phoneme.Loud];
        for (int i = 0; i < now.Length; i++) now[i] += (target[i] - now[i]) * (i < 3 ? share : Math.Min(1, share * 1.6f));

        if (phoneme.Hiss > 0) hissHz = phoneme.Hiss;
        hiss.Set(Math.Max(hissHz, 100), 1.2f);
        tilt.Set(3000 + 6000 * strain, .6f);
        for (int i = 0; i < Resonances; i++) SetResonance(i);
    }

    private void SetResonance(int i)
    {
        float baseHz = i switch
        {
            3 => 3500,
            4 => 4500,
            _ => now[i],
        };
        float hz = baseHz * size;
        float bandwidth = i == 0 ? 120 + .3f * hz : 90 + .06f * hz;
        if (i == 0) hz = Math.Max(hz, pitch);               // at least the pitch, otherwise high voices would sound weak

        float loss = MathF.Exp(-MathF.PI * bandwidth / Synth.Rate);
        b[i] = 2 * loss * MathF.Cos(MathF.Tau * Math.Min(hz, 20000) / Synth.Rate);
        c[i] = -loss * loss;
    }
}
