using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Scores;

/// <summary>Synthesises tunes: plays every note on its instrument and adds reverb. Thread-safe.</summary>
internal sealed class TuneRenderer(SoundBook book, Synth synth)
{
    private const int RingOutFrames = 5 * Synth.SampleRate;  // extra audio frames for notes that ring out after the last beat

    /// <summary>Everything that affects how a note sounds. Notes with the same values are synthesised only once.</summary>
    /// <param name="Semitone">MIDI note number.</param>
    /// <param name="Length">Length in steps of 20 ms.</param>
    /// <param name="VolumeStep">Volume in steps of 3 dB. Softer notes also sound duller.</param>
    /// <param name="Take">Index of the random variation, 0 or 1. Two variations keep repeated notes from all sounding the same.</param>
    /// <param name="SlideFrom">Start of a slide into this note, in semitones relative to the note. 0 means no slide.</param>
    private readonly record struct Kind(int Semitone, int Length, int VolumeStep, int Take, int SlideFrom);

    /// <summary>
    /// A note to mix into the tune. The start is in audio frames. The gain in decibels is applied on top of the volume in
    /// <see cref="Kind"/>.
    /// </summary>
    private readonly record struct PlayedNote(Kind Kind, int StartFrame, float Decibels);

    /// <summary>
    /// Synthesises a tune with reverb. If the tune loops, notes that ring out after the last beat are mixed into the beginning.
    /// </summary>
    public StereoSound Render(Tune tune)
    {
        int length = GetFrameCount(tune);
        var sound = new StereoSound(length, RingOutFrames);
        using StereoSound send = new(length, RingOutFrames), stem = new(length, RingOutFrames);

        foreach (var musician in tune.ActiveMusicians)
        {
            stem.Clear();
            Render(tune, musician, stem);
            sound.Add(stem);
            send.Add(stem, 0, musician.Reverb, musician.Reverb);
        }

        tune.Room.ConvertToReverb(send);
        sound.Add(send);
        if (tune.PlaysOnce) sound.Trim();
        else sound.MakeLoop(length);

        Mastering.MasterMusic(sound, tune.TargetLoudness);
        return sound;
    }

    /// <summary>Synthesises a single musician's notes, without reverb.</summary>
    public StereoSound Render(Tune tune, Musician musician)
    {
        var stem = new StereoSound(GetFrameCount(tune), RingOutFrames);
        Render(tune, musician, stem);
        return stem;
    }

    /// <summary>Returns the length of a tune in audio frames, excluding the time that notes ring out after the last beat.</summary>
    public static int GetFrameCount(Tune tune) => (int)(tune.GetSeconds(tune.Length) * Synth.SampleRate);

    private void Render(Tune tune, Musician musician, StereoSound output)
    {
        var instrument = book[musician.Instrument][0];
        using var note = new StereoSound();
        foreach (var group in Humanize(tune, musician, instrument).GroupBy(s => s.Kind))
        {
            note.Clear();
            Render(instrument, group.Key, note);
            foreach (var playedNote in group)
            {
                var (left, right) = Synth.GetPanGains(musician.Pan, Loudness.DecibelsToFactor(playedNote.Decibels));
                output.Add(note, playedNote.StartFrame, left, right);
            }
        }
    }

    private void Render(Patch instrument, Kind kind, StereoSound output)
    {
        var note = new Note(Pitch.ToHz(kind.Semitone), kind.Length / 50f, kind.VolumeStep * 3, kind.SlideFrom);
        synth.Play(instrument, note, new Random(kind.Semitone * 64 + kind.Length * 8 + kind.Take), output, MixSettings.Default);
    }

    /// <summary>
    /// Returns a musician's notes as a person would play them: with accents on the beat, louder high notes, and small variations in timing
    /// and volume.
    /// </summary>
    private List<PlayedNote> Humanize(Tune tune, Musician musician, Patch instrument)
    {
        var notes = tune.Notes[musician.Name];
        var random = new Random(musician.Name.Length * 97 + musician.Name[0]);
        int middle = notes.Select(n => n.Pitch.Semitone).Order().ElementAt(notes.Count / 2);
        int chordNotesBefore = 0;                                   // number of earlier notes in the same chord
        float gain = musician.Gain + synth.GetNormalizationGain(instrument, Pitch.ToHz(middle));          // gain 0 is equally loud on every instrument
        bool slides = instrument.Layers.Any(l => l.Parameters.ContainsKey("slide"));

        List<PlayedNote> playedNotes = [];
        for (int i = 0; i < notes.Count; i++)
        {
            var note = notes[i];
            bool isSlide = slides && i > 0 && Math.Abs(notes[i - 1].End - note.Beat) < .01f;
            int slideFrom = isSlide ? notes[i - 1].Pitch.Semitone - note.Pitch.Semitone : 0;

            float accent = GetAccent(note.Beat % tune.BeatsPerBar);
            float volume = note.Decibels + accent + (note.Pitch.Semitone - middle) * .12f + random.NextSingle() - .5f;
            int volumeStep = (int)MathF.Round(volume / 3);

            int length = (int)((tune.GetSeconds(note.End) - tune.GetSeconds(note.Beat)) * 50);
            chordNotesBefore = i > 0 && notes[i - 1].Beat == note.Beat ? chordNotesBefore + 1 : 0;
            int startFrame = (int)((tune.GetSeconds(note.Beat) + chordNotesBefore * musician.StrumDelay + .004f * random.NextSingle()) * Synth.SampleRate);

            var kind = new Kind(note.Pitch.Semitone, length, volumeStep, random.Next(2), slideFrom);
            playedNotes.Add(new(kind, startFrame, volume - volumeStep * 3 + gain));
        }
        return playedNotes;
    }

    /// <summary>Returns the accent for a position in the bar, as a gain in dB. The first beat is the loudest.</summary>
    /// <param name="beat">Beats since the start of the bar.</param>
    private static float GetAccent(float beat)
    {
        if (beat == 0) return .8f;
        return beat % 1 == 0 ? 0 : -1.2f;
    }
}
