using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>Plays a tune: every note by its instrument, then the room. Any thread.</summary>
internal sealed class TuneRenderer(SoundBook book, Synth synth)
{
    private const int Ring = 5 * Synth.Rate;                // room for what rings on after the last beat

    /// <summary>What makes a note sound as it does; equal ones are made once. The length is in fiftieths of a second, the softness in 3 dB.</summary>
    private readonly record struct Kind(int Semitone, int Length, int Softness, int Take, int From);

    /// <summary>A note as it is played: at which frame, and how loud in dB.</summary>
    private readonly record struct Stroke(Kind Kind, int At, float Decibels);

    /// <summary>
    /// A loop ends exactly where it begins again. A tune played once rings out; the next may begin at its last beat.
    /// </summary>
    public Stereo Play(Tune tune)
    {
        int length = Frames(tune);
        var sound = new Stereo(length, Ring);
        using Stereo send = new(length, Ring), stem = new(length, Ring);
        foreach (var player in tune.Playing)
        {
            stem.Clear();
            Play(tune, player, stem);
            sound.Add(stem);
            send.Add(stem, 0, player.Wet, player.Wet);
        }
        tune.Room.Answer(send);
        sound.Add(send);
        if (tune.Once) sound.Trim();
        else sound.Wrap(length);
        Mastering.SetMusic(sound, tune.Loud);
        return sound;
    }

    /// <summary>One player alone, without the room.</summary>
    public Stereo Play(Tune tune, Player player)
    {
        var stem = new Stereo(Frames(tune), Ring);
        Play(tune, player, stem);
        return stem;
    }

    /// <summary>Length up to the last beat.</summary>
    public static int Frames(Tune tune) => (int)(tune.Seconds(tune.Length) * Synth.Rate);

    private void Play(Tune tune, Player player, Stereo to)
    {
        var instrument = book[player.Instrument][0];
        using var note = new Stereo();
        foreach (var equal in Strokes(tune, player, instrument).GroupBy(s => s.Kind))
        {
            note.Clear();
            Play(instrument, equal.Key, note);
            foreach (var stroke in equal)
            {
                var (left, right) = Synth.Sides(player.Pan, Loudness.Amplitude(stroke.Decibels));
                to.Add(note, stroke.At, left, right);
            }
        }
    }

    private void Play(Patch instrument, Kind kind, Stereo to)
    {
        var note = new Note(Pitch.ToHz(kind.Semitone), kind.Length / 50f, kind.Softness * 3, kind.From);
        synth.Play(instrument, note, new Random(kind.Semitone * 64 + kind.Length * 8 + kind.Take), to, Place.Start);
    }

    /// <summary>How people play: the bar is felt, high notes are sung out, and no hand is a clock.</summary>
    private List<Stroke> Strokes(Tune tune, Player player, Patch instrument)
    {
        var notes = tune.Notes[player.Name];
        var random = new Random(player.Name.Length * 97 + player.Name[0]);
        int middle = notes.Select(n => n.Pitch.Semitone).Order().ElementAt(notes.Count / 2), strummed = 0;
        float even = player.Gain + synth.Even(instrument, Pitch.ToHz(middle));                  // gain 0 is as loud on every instrument
        bool slides = instrument.Layers.Any(l => l.Words.ContainsKey("slide"));
        List<Stroke> strokes = [];
        for (int i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            bool bound = slides && i > 0 && Math.Abs(notes[i - 1].End - note.Beat) < .01f;
            int from = bound ? notes[i - 1].Pitch.Semitone - note.Pitch.Semitone : 0;
            float beat = note.Beat % tune.Beats, stress = beat == 0 ? .8f : beat % 1 == 0 ? 0 : -1.2f;
            float loud = note.Decibels + stress + (note.Pitch.Semitone - middle) * .12f + random.NextSingle() - .5f;
            int softness = (int)MathF.Round(loud / 3), length = (int)((tune.Seconds(note.End) - tune.Seconds(note.Beat)) * 50);
            strummed = i > 0 && notes[i - 1].Beat == note.Beat ? strummed + 1 : 0;
            int at = (int)((tune.Seconds(note.Beat) + strummed * player.Strum + .004f * random.NextSingle()) * Synth.Rate);
            strokes.Add(new(new(note.Pitch.Semitone, length, softness, random.Next(2), from), at, loud - softness * 3 + even));
        }
        return strokes;
    }
}
