using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>Computes the sound of tunes: plays every note on its instrument and adds reverb. Thread-safe.</summary>
internal sealed class TuneRenderer(SoundBook book, Synth synth)
{
    private const int Ring = 5 * Synth.Rate;                // extra audio frames for notes that ring out after the last beat

    /// <summary>Everything that the sound of a note depends on. Equal notes are computed only once.</summary>
    /// <param name="Semitone">MIDI note number.</param>
    /// <param name="Length">Length in fiftieths of a second.</param>
    /// <param name="Softness">Volume in steps of 3 dB. Softer notes also sound duller.</param>
    /// <param name="Take">Random variation, 0 or 1, so that repeated notes don't all sound the same.</param>
    /// <param name="From">Semitones above this note at which a slide into it starts, or 0 if there is no slide.</param>
    private readonly record struct Kind(int Semitone, int Length, int Softness, int Take, int From);

    /// <summary>A note to play, with its start in audio frames and the gain for its computed sound in decibels.</summary>
    private readonly record struct Stroke(Kind Kind, int At, float Decibels);

    /// <summary>
    /// Computes a tune with reverb. In a tune that loops, the sound that rings out after the last beat is added to the beginning. Other
    /// tunes ring out at their end.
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

    /// <summary>Computes the notes of one musician, without reverb.</summary>
    public Stereo Play(Tune tune, Player player)
    {
        var stem = new Stereo(Frames(tune), Ring);
        Play(tune, player, stem);
        return stem;
    }

    /// <summary>Returns the length of a tune up to its last beat, in audio frames.</summary>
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

    /// <summary>
    /// Returns a musician's notes as a person would play them: with accents on the beat, louder high notes, and small variations in timing
    /// and volume.
    /// </summary>
    private List<Stroke> Strokes(Tune tune, Player player, Patch instrument)
    {
        var notes = tune.Notes[player.Name];
        var random = new Random(player.Name.Length * 97 + player.Name[0]);
        int middle = notes.Select(n => n.Pitch.Semitone).Order().ElementAt(notes.Count / 2);
        int strummed = 0;                                   // earlier notes of the same chord
        float even = player.Gain + synth.Even(instrument, Pitch.ToHz(middle));          // gain 0 is equally loud on every instrument
        bool slides = instrument.Layers.Any(l => l.Words.ContainsKey("slide"));

        List<Stroke> strokes = [];
        for (int i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            bool bound = slides && i > 0 && Math.Abs(notes[i - 1].End - note.Beat) < .01f;
            int from = bound ? notes[i - 1].Pitch.Semitone - note.Pitch.Semitone : 0;

            float stress = GetStress(note.Beat % tune.Beats);
            float loud = note.Decibels + stress + (note.Pitch.Semitone - middle) * .12f + random.NextSingle() - .5f;
            int softness = (int)MathF.Round(loud / 3);

            int length = (int)((tune.Seconds(note.End) - tune.Seconds(note.Beat)) * 50);
            strummed = i > 0 && notes[i - 1].Beat == note.Beat ? strummed + 1 : 0;
            int at = (int)((tune.Seconds(note.Beat) + strummed * player.Strum + .004f * random.NextSingle()) * Synth.Rate);

            var kind = new Kind(note.Pitch.Semitone, length, softness, random.Next(2), from);
            strokes.Add(new(kind, at, loud - softness * 3 + even));
        }
        return strokes;
    }

    /// <summary>Returns how much louder a note is because of its position in the bar, in decibels.</summary>
    /// <param name="beat">Beats since the start of the bar.</param>
    private static float GetStress(float beat)
    {
        if (beat == 0) return .8f;
        return beat % 1 == 0 ? 0 : -1.2f;
    }
}
