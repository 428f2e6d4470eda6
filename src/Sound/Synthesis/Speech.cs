namespace Kelthorn.Sound.Synthesis;

/// <summary>The wisplings' mouth: a humming throat and breath through the resonances of a small head.</summary>
internal sealed class Speech : Source
{
    private const int Resonances = 5;

    private readonly List<(Phoneme Letter, float End)> text;
    private readonly float size, strain, breath;
    private readonly Noise noise;
    private readonly Wave throat;
    private readonly Filter hiss = new(FilterKind.Band), tilt = new(FilterKind.Low);
    private readonly float[] b = new float[Resonances], c = new float[Resonances], one = new float[Resonances], two = new float[Resonances];
    private readonly float[] now = new float[6];            // three resonances, throat, breath, hiss; they glide
    private float time, growl, hissHz, waver, mouth, pitch;
    private int at, count;

    /// <param name="say">Letters with their lengths; see <see cref="Phoneme.Read"/>.</param>
    /// <param name="size">1 is a man, 1.5 a wispling.</param>
    /// <param name="strain">0 to 1 presses the voice and makes it rattle.</param>
    /// <param name="breath">Air that goes with the voice.</param>
    /// <param name="random">Chance of this take.</param>
    public Speech(string say, float size, float strain, float breath, Random random)
    {
        (this.size, this.strain, this.breath) = (size, strain, breath);
        noise = new(random);
        throat = new("saw", random.NextSingle(), .5f);
        text = Phoneme.Read(say);
        Aim(1);
        now[3] = now[4] = now[5] = 0;
    }

    public float Seconds => text[^1].End;

    public override float Next(float hz)
    {
        pitch = hz;
        if (count++ % 32 == 0) Aim(.03f);
        time += 1f / Synth.Rate;
        float air = noise.Next(), late = Math.Max(0, time / Seconds * 2 - 1);
        waver += .0007f * (air * 1.2f - waver);             // no throat is steady, and each breath runs out
        hz *= 1 + waver - .05f * late * late * late;
        growl = (growl + hz / 2 / Synth.Rate) % 1;
        float rattle = 1 - strain * .5f * (1 + MathF.Sin(MathF.Tau * growl)) + waver * 6;
        float hum = -tilt.Next(throat.Next(hz)) * rattle * (1 - .7f * late * late);
        float x = Resonate(hum * now[3] + air * (now[4] + breath * now[3]) * .5f);
        float bright = x + 9 * (x - mouth);                 // the open air favours the highs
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

    /// <summary>Moves the mouth a share of the way to the letter that is due.</summary>
    private void Aim(float share)
    {
        while (at < text.Count - 1 && time > text[at].End - .02f) at++;
        var letter = text[at].Letter;
        var shape = letter.Name == 'h' && at + 1 < text.Count ? text[at + 1].Letter : letter;           // breath takes the shape of what follows
        ReadOnlySpan<float> goal = [shape.One, shape.Two, shape.Three, letter.Throat, letter.Breath, letter.Loud];
        for (int i = 0; i < now.Length; i++) now[i] += (goal[i] - now[i]) * (i < 3 ? share : Math.Min(1, share * 1.6f));
        if (letter.Hiss > 0) hissHz = letter.Hiss;
        hiss.Set(Math.Max(hissHz, 100), 1.2f);
        tilt.Set(3000 + 6000 * strain, .6f);
        for (int i = 0; i < Resonances; i++) SetResonance(i);
    }

    private void SetResonance(int i)
    {
        float hz = (i < 3 ? now[i] : i == 3 ? 3500 : 4500) * size, wide = i == 0 ? 120 + .3f * hz : 90 + .06f * hz;
        if (i == 0) hz = Math.Max(hz, pitch);               // a high voice opens the mouth until it carries
        float loss = MathF.Exp(-MathF.PI * wide / Synth.Rate);
        b[i] = 2 * loss * MathF.Cos(MathF.Tau * Math.Min(hz, 20000) / Synth.Rate);
        c[i] = -loss * loss;
    }
}
