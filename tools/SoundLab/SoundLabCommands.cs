using Kelthorn.Sound;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>Commands of the sound lab. All output files are saved in the folder "out".</summary>
internal sealed class SoundLabCommands
{
    private static readonly string folder = Path.Combine(Repository.Content, "Sounds");

    private readonly SoundBook book;
    private readonly List<Tune> tunes;
    private readonly Synth synth;
    private readonly TuneRenderer renderer;

    public SoundLabCommands()
    {
        book = SoundBook.Load(folder);
        tunes = [.. TuneReader.Load(folder, book)];
        synth = new(book);
        renderer = new(book, synth);
        Directory.CreateDirectory("out");
    }

    /// <summary>Renders effects to WAV files, prints their measurements and saves an image of their spectrograms.</summary>
    /// <param name="requestedNames">Names of the effects. "Wispling*" matches all names that start with "Wispling".</param>
    public void RenderEffects(string[] requestedNames)
    {
        var names = book.Effects.Where(n => requestedNames.Any(a => a.EndsWith('*') ? n.StartsWith(a[..^1], StringComparison.Ordinal) : n == a));
        var sounds = names.SelectMany(RenderEffect).ToList();
        foreach (var (name, sound) in sounds) Console.WriteLine(MeasurementTable.FormatLine(name, sound));
        if (sounds.Count > 0) SpectrogramSheet.Save(GetOutputPath("look.png"), "", sounds, []);
    }

    /// <summary>Renders tunes to WAV files, prints their measurements and saves an image of their spectrograms.</summary>
    public void RenderTunes(string[] requestedNames)
    {
        List<(string, StereoSound)> played = [];
        foreach (var tune in tunes.Where(t => requestedNames.Contains(t.Name)))
        {
            var sound = renderer.Render(tune);
            WavFile.Write(GetOutputPath(tune.Name + ".wav"), sound);
            PrintMeasurements(tune, sound);
            played.Add((tune.Name, sound));
        }
        if (played.Count > 0) SpectrogramSheet.Save(GetOutputPath("look.png"), "", [], played);
    }

    /// <summary>Saves a tune's score as a piano roll image. Pass only one name, because each image overwrites the previous one.</summary>
    public void DrawScore(string[] requestedNames)
    {
        foreach (var tune in tunes.Where(t => requestedNames.Contains(t.Name))) new PianoRoll(tune, GetPitchedMusicians(tune)).Save(GetOutputPath("look.png"));
    }

    /// <summary>Prints weaknesses in the scores of tunes, such as unresolved notes.</summary>
    /// <param name="requestedNames">Names of the tunes. Pass an empty array to check all tunes.</param>
    public void CheckScores(string[] requestedNames)
    {
        foreach (var tune in tunes.Where(t => requestedNames.Length == 0 || requestedNames.Contains(t.Name)))
            new ScoreCheck(tune, GetPitchedMusicians(tune)).Run();
    }

    /// <summary>Prints how far each instrument is out of tune, in cents, for several notes.</summary>
    public void PrintTuning()
    {
        foreach (var name in book.Names.Where(IsPitched))
        {
            var deviations = "c2 a2 f3 c4 a4 f5 c6".Split(' ').Select(note =>
            {
                float hz = Pitch.Read(note).Hz;
                using var sound = new StereoSound();
                synth.Play(book[name][0], new(hz, 1, 0), new Random(3), sound, MixSettings.Default);
                return $"{note} {SoundMeasurements.GetDetuning(sound, hz),3:0}";
            });
            Console.WriteLine($"{name,-10}{string.Join("  ", deviations)}");
        }
    }

    /// <summary>Prints how well each effect can be heard over the music.</summary>
    public void PrintAudibility()
    {
        PrintAudibility("GameSceneTheme", "3-battle.sounds");
        PrintAudibility("MainMenuTheme", "4-menu.sounds");
    }

    /// <summary>Renders two test scenes to WAV files, one in a duel and one in the menus, and prints their measurements.</summary>
    /// <param name="world">World whose version of the battle music to play, or null for the original version.</param>
    public void RenderScenes(string? world)
    {
        var bank = new SoundBank(folder, Console.Error.WriteLine);
        bank.Prepare([.. bank.EffectNames, .. bank.TuneNames.Where(m => !m.Contains('.') || m.EndsWith("." + world, StringComparison.Ordinal))]).Wait();
        List<(string, StereoSound)> scenes = [("scene-duel", Scene.Duel(bank, world)), ("scene-menu", Scene.Menu(bank))];
        foreach (var (name, sound) in scenes)
        {
            WavFile.Write(GetOutputPath(name + ".wav"), sound);
            Console.WriteLine(MeasurementTable.FormatLine(name, sound));
            Console.WriteLine($"  {Loudness.GetAverage(sound):0.0} LUFS; every 2 s: {FormatLoudness(sound, 2)}");
        }
        SpectrogramSheet.Save(GetOutputPath("look.png"), "", [], scenes);
    }

    /// <summary>
    /// Compares a recording of the running game with the game's log. Returns whether all sounds are present and on time, without gaps.
    /// </summary>
    /// <param name="log">Path of the game's log file.</param>
    /// <param name="recording">Path of the recording: raw samples in 32-bit floating point, stereo, 48 kHz.</param>
    public bool CheckRecording(string log, string recording)
    {
        Dictionary<(string, int), (StereoSound, int, bool)> soundCache = [];
        return new RecordingCheck(new(recording), GetSound).Run([.. SoundLogEntry.Read(log)]);

        (StereoSound, int, bool) GetSound(SoundLogEntry line)
        {
            if (soundCache.TryGetValue((line.Name, line.Version), out var sound)) return sound;

            var tune = tunes.Find(t => t.Name == line.Name);
            sound = tune is null
                ? (synth.CreateEffect(line.Name, line.Version), 0, book.GetPatch(line.Name, line.Version).LoopSeconds > 0)
                : (renderer.Render(tune), TuneRenderer.GetFrameCount(tune), !tune.PlaysOnce);
            return soundCache[(line.Name, line.Version)] = sound;
        }
    }

    /// <summary>Renders all effects, tunes and scenes to WAV files. Also saves their measurements and spectrograms.</summary>
    public void RenderAll()
    {
        using var facts = new StreamWriter(GetOutputPath("facts.txt"));
        facts.WriteLine(MeasurementTable.Header);
        List<(string, StereoSound)> effects = [];
        List<(string, StereoSound)> music = [];

        foreach (var name in book.Effects)
        {
            var versions = RenderEffect(name);
            foreach (var (title, sound) in versions) facts.WriteLine(MeasurementTable.FormatLine(title, sound));
            effects.Add((name, versions[0].Sound));
        }

        foreach (var tune in tunes)
        {
            var sound = renderer.Render(tune);
            WavFile.Write(GetOutputPath(tune.Name + ".wav"), sound);
            facts.WriteLine($"{MeasurementTable.FormatLine(tune.Name, sound)}  {Loudness.GetAverage(sound):0.0} LUFS");
            if (tune.Name.Contains('.')) sound.Dispose();
            else music.Add((tune.Name, sound));
        }

        SpectrogramSheet.Save(GetOutputPath("sheet.png"), "Time to the right, 60 Hz to 20 kHz upwards", effects, music);
        RenderScenes(null);
    }

    private static string GetOutputPath(string file) => Path.Combine("out", file);

    private bool IsPitched(string instrument) => book[instrument][0].Layers.Any(l => l.IsPitched);

    /// <summary>Returns the tune's musicians, excluding drums and other unpitched instruments.</summary>
    private List<Musician> GetPitchedMusicians(Tune tune) => [.. tune.ActiveMusicians.Where(p => IsPitched(p.Instrument))];

    /// <summary>Renders all versions of an effect and saves them in a single WAV file, one after another.</summary>
    private List<(string Name, StereoSound Sound)> RenderEffect(string name)
    {
        var sounds = Enumerable.Range(1, book.GetVersionCount(name)).AsParallel().AsOrdered().Select(v => synth.CreateEffect(name, v)).ToList();
        const int pause = Synth.SampleRate / 4;             // between two versions, in audio frames
        using var sequence = new StereoSound();
        foreach (var sound in sounds) sequence.Add(sound, sequence.Length + (sequence.Length > 0 ? pause : 0));
        WavFile.Write(GetOutputPath(name + ".wav"), sequence);
        return [.. sounds.Select((s, i) => (sounds.Count > 1 ? $"{name} {i + 1}" : name, s))];
    }

    /// <summary>Prints all measurements of a tune.</summary>
    private void PrintMeasurements(Tune tune, StereoSound sound)
    {
        var heard = new[] { "lead", "second" }
            .Where(tune.Notes.ContainsKey)
            .Select(p => $"{p} {SoundMeasurements.GetAudibility(sound, tune, p) * 100:0} %");
        var players = tune.ActiveMusicians.Select(p =>
        {
            using var alone = renderer.Render(tune, p);
            return $"{p.Name} {Loudness.GetAverage(alone):0}";
        });

        Console.WriteLine($"""
            {MeasurementTable.FormatLine(tune.Name, sound)}
              {Loudness.GetAverage(sound):0.0} LUFS{(tune.PlaysOnce ? "" : $", seam {SoundMeasurements.GetSeamSharpness(sound):0.00}")}
              every 4 bars: {FormatLoudness(sound, 4 * tune.BeatsPerBar * 60 / tune.Tempo)}
              octaves from 31 Hz: {string.Join(" ", Spectrum.GetOctaveLevels(sound).Select(x => $"{x:0}"))}
              clearly heard: {string.Join(", ", heard)}
              musicians: {string.Join(", ", players)}
            """);
    }

    /// <summary>Returns the loudness of a sound over time, as a list of values in LUFS.</summary>
    /// <param name="sound">The sound to measure.</param>
    /// <param name="interval">Time between two values, in seconds.</param>
    private static string FormatLoudness(StereoSound sound, float interval) =>
        string.Join(" ", Loudness.GetBlockPowers(sound, interval, interval).Select(power => $"{Loudness.PowerToLufs(power):0}"));

    /// <summary>
    /// Prints how well each effect can be heard over a tune: the number of frequency bands, out of 20, in which the effect is clearly
    /// louder, and the largest difference in decibels.
    /// </summary>
    /// <param name="music">Name of the tune.</param>
    /// <param name="file">Name of the file in which the effects are defined.</param>
    private void PrintAudibility(string music, string file)
    {
        using var played = renderer.Render(tunes.First(t => t.Name == music));
        var moments = Spectrum.GetBandLevels(played);

        // For each band, the level that the tune exceeds only 10% of the time.
        var musicLevels = moments[0].Select((_, b) => moments.Select(m => m[b]).Order().ElementAt(moments.Count * 9 / 10)).ToArray();

        var heard = book.Effects.Where(n => book[n][0].Layers[0].Line.File == file).AsParallel().Select(name =>
        {
            using var effect = synth.CreateEffect(name, 1);
            var loudest = Spectrum.GetBandLevels(effect).MaxBy(m => m.Sum(x => MathF.Pow(10, x / 10)))!;
            // The mixer turns the music down for solo effects.
            float musicReduction = book[name][0].IsSolo ? 20 * MathF.Log10(1 - Mixer.MaxSoloDucking) : 0;
            var over = loudest.Zip(musicLevels, (x, c) => x - c - musicReduction).ToArray();
            return (Name: name, Bands: over.Count(x => x > 6), Best: over.Max());
        });

        Console.WriteLine($"over {music}: {string.Join(", ", heard.OrderBy(h => h.Bands).Select(h => $"{h.Name} {h.Bands} (+{h.Best:0})"))}");
    }
}
