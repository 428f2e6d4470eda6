using System.Collections.Concurrent;

namespace Kelthorn.Sound.Synthesis;

/// <summary>Turns patches into sound. The same patch and seed always give the same numbers. Any thread.</summary>
internal sealed class Synth(SoundBook book)
{
    public const int Rate = 48000;

    /// <summary>Added wherever sound feeds back: numbers that fade towards nothing are a hundred times slower to reckon with.</summary>
    public const float Tiny = 1e-18f;

    private const int Step = 16;                            // what moves slowly is looked at every so many frames

    private readonly ConcurrentDictionary<(Patch Instrument, int HalfOctave), float> even = [];

    /// <summary>One version of an effect, from 1, with its room and at its loudness.</summary>
    public Stereo Effect(string name, int version)
    {
        var patch = book.Version(name, version);
        var random = new Random(version * 7919 + name.Length * 31 + name[^1]);         // a string's own hash would differ on each run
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

    /// <summary>Adds a patch to the sound.</summary>
    public void Play(Patch patch, Note note, Random random, Stereo to, Place place)
    {
        foreach (var layer in patch.Layers)
        {
            var words = new Words(layer, note, random);
            var here = place with { Seconds = place.Seconds + words["at", 0], Pan = place.Pan + words["pan", 0] };
            for (int times = (int)words["times", 1]; times > 0; times--)
            {
                Play(layer, words, note, to, here);
                here = here with { Seconds = here.Seconds + words["every", .1f] };
            }
        }
    }

    /// <summary>What to add (dB) so that all instruments are equally loud, as loud as a "crack", near a pitch.</summary>
    public float Even(Patch instrument, float hz) => even.GetOrAdd((instrument, (int)MathF.Round(2 * MathF.Log2(hz))), key =>
    {
        using var note = new Stereo();
        Play(instrument, new(MathF.Pow(2, key.HalfOctave / 2f), .4f, 0), new Random(1), note, Place.Start);
        return -12 - Loudness.Loudest(note);
    });

    private void Play(Layer layer, Words words, Note note, Stereo to, Place place)
    {
        if (layer.Source == "use")
        {
            Use(layer, words, to, place with { Gain = place.Gain * words.Gain });
        }
        else if (words["wide", 0] is > 0 and var wide)      // two different takes, left and right
        {
            for (int side = -1; side <= 1; side += 2)
            {
                Add(layer, note, words.Random, to, place with { Gain = place.Gain * .71f, Pan = place.Pan + side * wide }, words["detune", 0] * side);
            }
        }
        else
        {
            Add(layer, note, words.Random, to, place, 0);
        }
    }

    /// <summary>Another patch: as it is, or as an instrument that plays some notes.</summary>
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

    private void Add(Layer layer, Note note, Random random, Stereo to, Place place, float cents)
    {
        var words = new Words(layer, note, random);
        var source = MakeSource(layer, note, words);
        var volume = new VolumeEnvelope(words, note, source);
        var pitch = new Bend(words, note, volume, cents);
        var filters = layer.Filters
            .Select(f => (Filter: new Filter(f.Kind), Hz: f.Hz.Draw(random, volume.Life, note.Hz), Q: f.Q.Draw(random, volume.Life))).ToArray();
        float duller = MathF.Pow(10, note.Decibels / 40), drive = words["drive", 0];       // what is played softly is duller too

        int first = Math.Max(0, (int)(place.Seconds * Rate)), length = (int)(volume.Life * Rate);
        to.Need(first + length);
        Span<float> left = to.Left.Slice(first, length), right = to.Right.Slice(first, length);
        var (leftGain, rightGain) = Sides(place.Pan, place.Gain * Loudness.Amplitude(note.Decibels));
        float level = volume.At(0);
        for (int i = 0; i < length; i += Step)
        {
            float time = (float)i / Rate, hz = pitch.At(time), grow = (volume.At(time + (float)Step / Rate) - level) / Step;
            foreach (var f in filters) f.Filter.Set(f.Hz.At(time) * (f.Filter.Kind == FilterKind.Low ? duller : 1), f.Q.At(time));
            for (int k = i; k < Math.Min(i + Step, length); k++)
            {
                float x = source.Next(hz);
                foreach (var f in filters) x = f.Filter.Next(x);
                if (drive > 0) x = MathF.Tanh(x * drive);
                x *= level += grow;
                left[k] += x * leftGain;
                right[k] += x * rightGain;
            }
        }
    }

    private Source MakeSource(Layer layer, Note note, Words words)
    {
        var random = words.Random;
        float hz = layer.Pitches.Count > 0 ? layer.Pitches[0].DrawOne(random, note.Hz) : 0, soft = note.Decibels / 40;
        return layer.Source switch
        {
            "noise" => new Noise(random),
            "grains" => new Grains(random),
            "string" => new Plucked(hz, words["fall", .3f], Math.Clamp(words["bright", .4f] + soft, 0, 1), words["pick", .2f]),
            "body" => new Body(book.Material(layer.Name), hz, words["fall", .3f], Math.Clamp(words["hard", .6f] + soft, 0, 1)),
            "say" => new Speech(layer.Name, words["size", 1.5f], words["strain", .2f], words["breath", .05f], random),
            "bell" => new Bell(words["push", 1], words.Course("push", words["fall", .3f], 1, 1)),
            _ => new Wave(layer.Source, random.NextSingle(), words["width", .5f]),
        };
    }

    /// <summary>Gains for left and right; the sound is equally loud from everywhere, and as it was from the middle.</summary>
    public static (float Left, float Right) Sides(float pan, float gain)
    {
        float angle = (Math.Clamp(pan, -1, 1) + 1) * MathF.PI / 4;
        return (MathF.Cos(angle) * 1.41f * gain, MathF.Sin(angle) * 1.41f * gain);
    }
}
