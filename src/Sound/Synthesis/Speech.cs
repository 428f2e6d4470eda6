namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Speech synthesiser for the wisplings, the game's archers. Filters a buzzing tone and breath noise through the resonances of a small
/// head.
/// </summary>
internal sealed class Speech : Source
{
    private const int ResonanceCount = 5;

    private readonly List<(Phoneme Phoneme, float End)> phonemes;
    private readonly float size;
    private readonly float strain;
    private readonly float breath;

    private readonly Noise noise;
    private readonly Wave vocalCords;
    private readonly Filter hissFilter = new(FilterKind.Band);
    private readonly Filter toneFilter = new(FilterKind.Low);

    // Each resonance computes its next sample from its previous two.
    private readonly float[] previousWeights = new float[ResonanceCount];
    private readonly float[] olderWeights = new float[ResonanceCount];
    private readonly float[] previousSamples = new float[ResonanceCount];
    private readonly float[] olderSamples = new float[ResonanceCount];

    /// <summary>
    /// Current shape of the mouth: three formants (resonances) in Hz, followed by the volumes of voice, breath and hiss. These values glide
    /// from one phoneme to the next.
    /// </summary>
    private readonly float[] mouthShape = new float[6];

    private float time;
    private float rattlePhase;
    private float hissHz;
    private float pitchDrift;
    private float previousOutput;
    private float pitch;
    private int phonemeIndex;
    private int sampleCount;

    /// <param name="letters">Letters to speak, each followed by its length, such as "h4u14f6". See <see cref="Phoneme.Read"/>.</param>
    /// <param name="size">Frequency factor for all resonances. 1 sounds like a man, 1.5 like a wispling.</param>
    /// <param name="strain">How strained the voice is, from 0 to 1. A strained voice rattles.</param>
    /// <param name="breath">Volume of the breath in voiced sounds, relative to the voice.</param>
    /// <param name="random">Random number generator.</param>
    public Speech(string letters, float size, float strain, float breath, Random random)
    {
        (this.size, this.strain, this.breath) = (size, strain, breath);
        noise = new(random);
        vocalCords = new("saw", random.NextSingle(), .5f);
        phonemes = Phoneme.Read(letters);

        // Start silently, with the mouth already in the shape of the first phoneme.
        MoveMouth(1);
        mouthShape[3] = mouthShape[4] = mouthShape[5] = 0;
    }

    public float Seconds => phonemes[^1].End;

    public override float Next(float hz)
    {
        const int shapeInterval = 32;                       // samples between mouth updates

        pitch = hz;
        if (sampleCount++ % shapeInterval == 0) MoveMouth(.03f);
        time += 1f / Synth.SampleRate;
        float air = noise.Next();
        float exhaustion = Math.Max(0, time / Seconds * 2 - 1); // rises from 0 to 1 in the second half

        // The pitch is never quite steady, and drops when the breath runs out.
        pitchDrift += .0007f * (air * 1.2f - pitchDrift);
        hz *= 1 + pitchDrift - .05f * exhaustion * exhaustion * exhaustion;

        // A strained voice rattles at half its pitch.
        rattlePhase = (rattlePhase + hz / 2 / Synth.SampleRate) % 1;
        float rattle = 1 - strain * .5f * (1 + MathF.Sin(MathF.Tau * rattlePhase)) + pitchDrift * 6;
        float hum = -toneFilter.Next(vocalCords.Next(hz)) * rattle * (1 - .7f * exhaustion * exhaustion);

        float voiceVolume = mouthShape[3];
        float breathVolume = mouthShape[4] + breath * voiceVolume;
        float x = Resonate(hum * voiceVolume + air * breathVolume * .5f);
        float bright = x + 9 * (x - previousOutput);        // high frequencies leave the mouth more easily
        previousOutput = x;
        return bright + hissFilter.Next(air) * mouthShape[5];
    }

    private float Resonate(float x)
    {
        for (int i = 0; i < ResonanceCount; i++)
        {
            float y = (1 - previousWeights[i] - olderWeights[i]) * x + previousWeights[i] * previousSamples[i] + olderWeights[i] * olderSamples[i] + Synth.Tiny;
            olderSamples[i] = previousSamples[i];
            previousSamples[i] = x = y;
        }
        return x;
    }

    /// <summary>Moves the mouth towards the shape of the current phoneme.</summary>
    /// <param name="fraction">Fraction of the remaining distance to move. 1 reaches the new shape immediately.</param>
    private void MoveMouth(float fraction)
    {
        const float lead = .02f;                            // how far the mouth is ahead of the sound, in seconds

        while (phonemeIndex < phonemes.Count - 1 && time > phonemes[phonemeIndex].End - lead) phonemeIndex++;
        var phoneme = phonemes[phonemeIndex].Phoneme;
        // An "h" takes the mouth shape of the next letter.
        bool takesNextShape = phoneme.Letter == 'h' && phonemeIndex + 1 < phonemes.Count;
        var shape = takesNextShape ? phonemes[phonemeIndex + 1].Phoneme : phoneme;

        ReadOnlySpan<float> target =
        [
            shape.FirstResonance, shape.SecondResonance, shape.ThirdResonance,
            phoneme.VoiceVolume, phoneme.BreathVolume, phoneme.HissVolume,
        ];
        for (int i = 0; i < mouthShape.Length; i++) mouthShape[i] += (target[i] - mouthShape[i]) * (i < 3 ? fraction : Math.Min(1, fraction * 1.6f));

        if (phoneme.HissHz > 0) hissHz = phoneme.HissHz;
        hissFilter.Set(Math.Max(hissHz, 100), 1.2f);
        toneFilter.Set(3000 + 6000 * strain, .6f);
        for (int i = 0; i < ResonanceCount; i++) SetResonance(i);
    }

    private void SetResonance(int i)
    {
        float baseHz = i switch
        {
            3 => 3500,
            4 => 4500,
            _ => mouthShape[i],
        };
        float hz = baseHz * size;
        float bandwidth = i == 0 ? 120 + .3f * hz : 90 + .06f * hz;
        if (i == 0) hz = Math.Max(hz, pitch);               // at least the pitch, otherwise high voices would sound weak

        float loss = MathF.Exp(-MathF.PI * bandwidth / Synth.SampleRate);
        previousWeights[i] = 2 * loss * MathF.Cos(MathF.Tau * Math.Min(hz, 20000) / Synth.SampleRate);
        olderWeights[i] = -loss * loss;
    }
}
