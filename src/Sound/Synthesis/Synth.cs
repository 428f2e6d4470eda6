using System.Collections.Concurrent;

namespace Kelthorn.Sound.Synthesis;

/// <summary>
/// Synthesises sound effects and instruments. The same patch and random seed always produce the same samples. Thread-safe.
/// </summary>
internal sealed class Synth(SoundBook book)
{
    public const int SampleRate = 48000;

    /// <summary>
    /// Tiny value to add in every feedback loop. It keeps fading sounds from reaching denormal numbers, which take a hundred times longer
    /// to compute.
    /// </summary>
    public const float Tiny = 1e-18f;

    /// <summary>Number of samples between updates of pitch, filters and volume.</summary>
    private const int UpdateInterval = 16;

    private readonly ConcurrentDictionary<(Patch Instrument, int HalfOctave), float> gainCache = [];

    /// <summary>
    /// Synthesises one version of a sound effect, including its reverb, at its target loudness. Version numbers start at 1.
    /// </summary>
    public StereoSound CreateEffect(string name, int version)
    {
        var patch = book.GetPatch(name, version);
        var random = new Random(version * 7919 + name.Length * 31 + name[^1]); // string.GetHashCode() differs on each run
        using var dry = new StereoSound();
        Play(patch, default, random, dry, MixSettings.Default);

        var sound = new StereoSound();
        if (patch.Reverb > 0)
        {
            sound.Add(dry, 0, patch.Reverb, patch.Reverb);
            patch.Room.ConvertToReverb(sound);
        }
        sound.Add(dry);
        sound.RemoveSubsonics();

        if (patch.LoopSeconds > 0) sound.MakeLoop((int)(patch.LoopSeconds * SampleRate));
        else sound.Trim();
        Mastering.MasterEffect(sound, patch.TargetLoudness);
        return sound;
    }

    /// <summary>Synthesises a sound effect or an instrument's note, and mixes it into another sound.</summary>
    /// <param name="patch">The effect or instrument to play.</param>
    /// <param name="note">The note to play on an instrument. Pass the default value for effects.</param>
    /// <param name="random">Random number generator for all variations.</param>
    /// <param name="output">The sound to mix into.</param>
    /// <param name="mix">Start time, volume and pan.</param>
    public void Play(Patch patch, Note note, Random random, StereoSound output, MixSettings mix)
    {
        foreach (var layer in patch.Layers)
        {
            var parameters = new LayerParameters(layer, note, random);
            var layerMix = mix with { StartSeconds = mix.StartSeconds + parameters["at", 0], Pan = mix.Pan + parameters["pan", 0] };
            for (int times = (int)parameters["times", 1]; times > 0; times--)
            {
                Play(layer, parameters, note, output, layerMix);
                layerMix = layerMix with { StartSeconds = layerMix.StartSeconds + parameters["every", .1f] };
            }
        }
    }

    /// <summary>
    /// Returns the gain, in dB, that makes an instrument as loud as all others at the given pitch. Measured once per half octave, then
    /// cached.
    /// </summary>
    public float GetNormalizationGain(Patch instrument, float hz) => gainCache.GetOrAdd((instrument, (int)MathF.Round(2 * MathF.Log2(hz))), key =>
    {
        const float targetLoudness = -12;                   // LUFS, similar to short sounds such as "tap"

        using var note = new StereoSound();
        Play(instrument, new(MathF.Pow(2, key.HalfOctave / 2f), .4f, 0), new Random(1), note, MixSettings.Default);
        return targetLoudness - Loudness.GetMax(note);
    });

    private void Play(Layer layer, LayerParameters parameters, Note note, StereoSound output, MixSettings mix)
    {
        if (layer.SourceKind == "use")
        {
            PlayReferencedPatch(layer, parameters, output, mix with { Gain = mix.Gain * parameters.Gain });
            return;
        }

        float width = parameters["wide", 0];
        if (width <= 0)
        {
            MixLayer(layer, note, parameters.Random, output, mix, 0);
            return;
        }

        // Play the layer twice with different random values, on the left and on the right.
        for (int side = -1; side <= 1; side += 2)
        {
            var sideMix = mix with { Gain = mix.Gain * .71f, Pan = mix.Pan + side * width };
            float detuneCents = parameters["detune", 0] * side;
            MixLayer(layer, note, parameters.Random, output, sideMix, detuneCents);
        }
    }

    /// <summary>
    /// Plays the sound that a "use" layer refers to. If the layer has pitches, that sound is an instrument that plays them one after
    /// another.
    /// </summary>
    private void PlayReferencedPatch(Layer layer, LayerParameters parameters, StereoSound output, MixSettings mix)
    {
        var random = parameters.Random;
        var patches = book[layer.SourceArgument];
        if (layer.Pitches.Count == 0) Play(patches[random.Next(patches.Count)], default, random, output, mix);

        foreach (var pitch in layer.Pitches)
        {
            float hz = pitch.EvaluateConstant(random);
            var note = new Note(hz, parameters["hold", .3f], 0);
            Play(patches[0], note, random, output, mix with { Gain = mix.Gain * Loudness.DecibelsToFactor(GetNormalizationGain(patches[0], hz)) });
            mix = mix with { StartSeconds = mix.StartSeconds + parameters["every", .1f] };
        }
    }

    /// <summary>Synthesises a layer and mixes it into a sound.</summary>
    private void MixLayer(Layer layer, Note note, Random random, StereoSound output, MixSettings mix, float detuneCents)
    {
        var parameters = new LayerParameters(layer, note, random);
        var source = CreateSource(layer, note, parameters);
        var volume = new VolumeEnvelope(parameters, note, source);
        var pitch = new PitchEnvelope(parameters, note, volume, detuneCents);
        var filters = layer.Filters
            .Select(f => (Filter: new Filter(f.Kind), Hz: f.Hz.Evaluate(random, volume.Duration, note.Hz), Q: f.Q.Evaluate(random, volume.Duration)))
            .ToArray();
        float lowPassFactor = MathF.Pow(10, note.Decibels / 40); // softer notes also sound duller
        float drive = parameters["drive", 0];

        int first = Math.Max(0, (int)(mix.StartSeconds * SampleRate));
        int length = (int)(volume.Duration * SampleRate);
        output.EnsureLength(first + length);
        Span<float> left = output.Left.Slice(first, length);
        Span<float> right = output.Right.Slice(first, length);
        var (leftGain, rightGain) = GetPanGains(mix.Pan, mix.Gain * Loudness.DecibelsToFactor(note.Decibels));

        float level = volume.At(0);
        for (int i = 0; i < length; i += UpdateInterval)
        {
            float time = (float)i / SampleRate;
            float hz = pitch.At(time);
            float levelChange = (volume.At(time + (float)UpdateInterval / SampleRate) - level) / UpdateInterval;
            foreach (var f in filters)
            {
                f.Filter.Set(f.Hz.At(time) * (f.Filter.Kind == FilterKind.Low ? lowPassFactor : 1), f.Q.At(time));
            }

            for (int k = i; k < Math.Min(i + UpdateInterval, length); k++)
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

    private Source CreateSource(Layer layer, Note note, LayerParameters parameters)
    {
        var random = parameters.Random;
        float hz = layer.Pitches.Count > 0 ? layer.Pitches[0].EvaluateConstant(random, note.Hz) : 0;
        float brightnessChange = note.Decibels / 40;
        return layer.SourceKind switch
        {
            "noise" => new Noise(random),
            "grains" => new Grains(random),
            "string" => new PluckedString(
                hz, parameters["fall", .3f],
                Math.Clamp(parameters["bright", .4f] + brightnessChange, 0, 1),
                parameters["pick", .2f]),
            "body" => new StruckBody(
                book.GetMaterial(layer.SourceArgument), hz, parameters["fall", .3f],
                Math.Clamp(parameters["hard", .6f] + brightnessChange, 0, 1)),
            "say" => new Speech(layer.SourceArgument, parameters["size", 1.5f], parameters["strain", .2f], parameters["breath", .05f], random),
            "bell" => new Bell(parameters["push", 1], parameters.GetCurve("push", parameters["fall", .3f], 1, index: 1)),
            _ => new Wave(layer.SourceKind, random.NextSingle(), parameters["width", .5f]),
        };
    }

    /// <summary>
    /// Returns the left and right volume factors for a pan position. Uses constant-power panning, so the overall loudness is the same at
    /// every position.
    /// </summary>
    /// <param name="pan">Position from -1 (left) to 1 (right).</param>
    /// <param name="gain">Volume factor of each channel in the centre.</param>
    public static (float Left, float Right) GetPanGains(float pan, float gain)
    {
        float angle = (Math.Clamp(pan, -1, 1) + 1) * MathF.PI / 4;
        return (MathF.Cos(angle) * 1.41f * gain, MathF.Sin(angle) * 1.41f * gain);
    }
}
