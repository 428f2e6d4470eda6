using System.Collections.Concurrent;

namespace Kelthorn.Sound.Synthesis;

/// <summary>Computes sounds from patches. The same patch and random seed always produce the same samples. Thread-safe.</summary>
internal sealed class Synth(SoundBook book)
{
    public const int Rate = 48000;

    /// <summary>
    /// Added wherever a sound feeds back into itself. Otherwise, fading sounds would reach extremely small numbers, which take a hundred
    /// times longer to compute.
    /// </summary>
    public const float Tiny = 1e-18f;

    /// <summary>Number of samples between two updates of pitch, filters and volume.</summary>
    private const int Step = 16;

    private readonly ConcurrentDictionary<(Patch Instrument, int HalfOctave), float> even = [];

    /// <summary>Creates one version of an effect, with its reverb and at its target loudness. Versions are counted from 1.</summary>
    public Stereo Effect(string name, int version)
    {
        var patch = book.Version(name, version);
        var random = new Random(version * 7919 + name.Length * 31 + name[^1]);         // string.GetHashCode() differs on each run
        using var dry = new Stereo();
        Play(patch, default, random, dry, Place.Start);

        var sound = new Stereo();
        if (patch.Wet > 0)
        {
            sound.Add(dry, 0, patch.Wet, patch.Wet);
            patch.Room.Answer(sound);
        }
        sound.Add(dry);
        sound.Center();

        if (patch.Loop > 0) sound.Wrap((int)(patch.Loop * Rate));
        else sound.Trim();
        Mastering.SetEffect(sound, patch.Loud);
        return sound;
    }

    /// <summary>Plays a patch and mixes it into a sound.</summary>
    /// <param name="patch">The effect or instrument to play.</param>
    /// <param name="note">The note to play on an instrument. Effects don't need one.</param>
    /// <param name="random">Source of all random variations.</param>
    /// <param name="to">The sound to mix into.</param>
    /// <param name="place">Start time, volume and pan.</param>
    public void Play(Patch patch, Note note, Random random, Stereo to, Place place)
    {
        foreach (var layer in patch.Layers)
        {
            var words = new Words(layer, note, random);
            var layerMix = place with { Seconds = place.Seconds + words["at", 0], Pan = place.Pan + words["pan", 0] };
            for (int times = (int)words["times", 1]; times > 0; times--)
            {
                Play(layer, words, note, to, layerMix);
                layerMix = layerMix with { Seconds = layerMix.Seconds + words["every", .1f] };
            }
        }
    }

    /// <summary>
    /// Returns the gain, in dB, that makes an instrument as loud as all others. Loudness depends on the pitch, which is rounded to half
    /// octaves.
    /// </summary>
    public float Even(Patch instrument, float hz) => even.GetOrAdd((instrument, (int)MathF.Round(2 * MathF.Log2(hz))), key =>
    {
        const float targetLoudness = -12;                   // LUFS, similar to short sounds such as "tap"

        using var note = new Stereo();
        Play(instrument, new(MathF.Pow(2, key.HalfOctave / 2f), .4f, 0), new Random(1), note, Place.Start);
        return targetLoudness - Loudness.Loudest(note);
    });

    private void Play(Layer layer, Words words, Note note, Stereo to, Place place)
    {
        if (layer.Source == "use")
        {
            Use(layer, words, to, place with { Gain = place.Gain * words.Gain });
            return;
        }

        float width = words["wide", 0];
        if (width <= 0)
        {
            Add(layer, note, words.Random, to, place, 0);
            return;
        }

        // Play the layer twice with different random values, on the left and on the right.
        for (int side = -1; side <= 1; side += 2)
        {
            var sideMix = place with { Gain = place.Gain * .71f, Pan = place.Pan + side * width };
            float cents = words["detune", 0] * side;
            Add(layer, note, words.Random, to, sideMix, cents);
        }
    }

    /// <summary>
    /// Plays the patch that a "use" layer refers to. If the layer has pitches, the patch is an instrument and plays them one after another.
    /// </summary>
    private void Use(Layer layer, Words words, Stereo to, Place place)
    {
        var random = words.Random;
        var patches = book[layer.Name];
        if (layer.Pitches.Count == 0) Play(patches[random.Next(patches.Count)], default, random, to, place);

        foreach (var pitch in layer.Pitches)
        {
            float hz = pitch.DrawOne(random);
            var note = new Note(hz, words["hold", .3f], 0);
            Play(patches[0], note, random, to, place with { Gain = place.Gain * Loudness.Amplitude(Even(patches[0], hz)) });
            place = place with { Seconds = place.Seconds + words["every", .1f] };
        }
    }

    /// <summary>Computes a layer and mixes it into a sound.</summary>
    private void Add(Layer layer, Note note, Random random, Stereo to, Place place, float cents)
    {
        var words = new Words(layer, note, random);
        var source = MakeSource(layer, note, words);
        var volume = new VolumeEnvelope(words, note, source);
        var pitch = new Bend(words, note, volume, cents);
        var filters = layer.Filters
            .Select(f => (Filter: new Filter(f.Kind), Hz: f.Hz.Draw(random, volume.Life, note.Hz), Q: f.Q.Draw(random, volume.Life)))
            .ToArray();
        float lowPassFactor = MathF.Pow(10, note.Decibels / 40);        // softer notes also sound duller
        float drive = words["drive", 0];

        int first = Math.Max(0, (int)(place.Seconds * Rate));
        int length = (int)(volume.Life * Rate);
        to.Need(first + length);
        Span<float> left = to.Left.Slice(first, length);
        Span<float> right = to.Right.Slice(first, length);
        var (leftGain, rightGain) = Sides(place.Pan, place.Gain * Loudness.Amplitude(note.Decibels));

        float level = volume.At(0);
        for (int i = 0; i < length; i += Step)
        {
            float time = (float)i / Rate;
            float hz = pitch.At(time);
            float levelChange = (volume.At(time + (float)Step / Rate) - level) / Step;
            foreach (var f in filters)
            {
                f.Filter.Set(f.Hz.At(time) * (f.Filter.Kind == FilterKind.Low ? lowPassFactor : 1), f.Q.At(time));
            }

            for (int k = i; k < Math.Min(i + Step, length); k++)
            {
                float x = source.Next(hz);
                foreach (var f in filters) x = f.Filter.Next(x);
                if (drive > 0) x = MathF.Tanh(x * drive);
                level += levelChange;
                x *= level;
                left[k] += x * leftGain;
                right[k] += x * rightGain;
            }
        }
    }

    private Source MakeSource(Layer layer, Note note, Words words)
    {
        var random = words.Random;
        float hz = layer.Pitches.Count > 0 ? layer.Pitches[0].DrawOne(random, note.Hz) : 0;
        float brightnessChange = note.Decibels / 40;
        return layer.Source switch
        {
            "noise" => new Noise(random),
            "grains" => new Grains(random),
            "string" => new Plucked(hz, words["fall", .3f], Math.Clamp(words["bright", .4f] + brightnessChange, 0, 1), words["pick", .2f]),
            "body" => new Body(book.Material(layer.Name), hz, words["fall", .3f], Math.Clamp(words["hard", .6f] + brightnessChange, 0, 1)),
            "say" => new Speech(layer.Name, words["size", 1.5f], words["strain", .2f], words["breath", .05f], random),
            "bell" => new Bell(words["push", 1], words.Course("push", words["fall", .3f], 1, which: 1)),
            _ => new Wave(layer.Source, random.NextSingle(), words["width", .5f]),
        };
    }

    /// <summary>
    /// Returns the volume factors of both channels for a pan position. The overall loudness is the same at every position.
    /// </summary>
    /// <param name="pan">Position from -1 (left) to 1 (right).</param>
    /// <param name="gain">Volume factor of each channel in the centre.</param>
    public static (float Left, float Right) Sides(float pan, float gain)
    {
        float angle = (Math.Clamp(pan, -1, 1) + 1) * MathF.PI / 4;
        return (MathF.Cos(angle) * 1.41f * gain, MathF.Sin(angle) * 1.41f * gain);
    }
}
