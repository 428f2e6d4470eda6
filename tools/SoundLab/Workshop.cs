using Kelthorn.Sound;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Tools.SoundLab;

/// <summary>The commands of this tool. They save all files in the folder "out".</summary>
internal sealed class Workshop
{
    private static readonly string folder = Path.Combine(Repository.Content, "Sounds");

    private readonly SoundBook book;
    private readonly List<Tune> tunes;
    private readonly Synth synth;
    private readonly TuneRenderer band;

    public Workshop()
    {
        book = SoundBook.Load(folder);
        tunes = [.. TuneReader.Load(folder, book)];
        synth = new(book);
        band = new(book, synth);
        Directory.CreateDirectory("out");
    }

    /// <summary>Measures effects and saves them as WAV files, with a picture of their spectrograms.</summary>
    /// <param name="asked">Names of the effects. "Wispling*" matches all names that start with "Wispling".</param>
    public void Look(string[] asked)
    {
        var names = book.Effects.Where(n => asked.Any(a => a.EndsWith('*') ? n.StartsWith(a[..^1], StringComparison.Ordinal) : n == a));
        var sounds = names.SelectMany(MakeEffect).ToList();
        foreach (var (name, sound) in sounds) Console.WriteLine(Facts.Line(name, sound));
        if (sounds.Count > 0) Sheet.Save(Out("look.png"), "", sounds, []);
    }

    /// <summary>Measures tunes and saves them as WAV files, with a picture of their spectrograms.</summary>
    public void Play(string[] asked)
    {
        List<(string, Stereo)> played = [];
        foreach (var tune in tunes.Where(t => asked.Contains(t.Name)))
        {
            var sound = band.Play(tune);
            Wav.Write(Out(tune.Name + ".wav"), sound);
            Describe(tune, sound);
            played.Add((tune.Name, sound));
        }
        if (played.Count > 0) Sheet.Save(Out("look.png"), "", [], played);
    }

    /// <summary>Saves a picture of a tune's score.</summary>
    public void DrawScore(string[] asked)
    {
        foreach (var tune in tunes.Where(t => asked.Contains(t.Name))) new Roll(tune, Pitched(tune)).Save(Out("look.png"));
    }

    /// <summary>Checks scores and prints their weaknesses.</summary>
    /// <param name="asked">Names of the tunes. Pass an empty array to check all tunes.</param>
    public void Check(string[] asked)
    {
        foreach (var tune in tunes.Where(t => asked.Length == 0 || asked.Contains(t.Name))) new Teacher(tune, Pitched(tune)).Judge();
    }

    /// <summary>Prints how far each instrument is out of tune, in cents, for several notes.</summary>
    public void Tune()
    {
        foreach (var name in book.Names.Where(IsPitched))
        {
            var off = "c2 a2 f3 c4 a4 f5 c6".Split(' ').Select(note =>
            {
                float hz = Pitch.Read(note).Hz;
                using var sound = new Stereo();
                synth.Play(book[name][0], new(hz, 1, 0), new Random(3), sound, Place.Start);
                return $"{note} {Ears.Cents(sound, hz),3:0}";
            });
            Console.WriteLine($"{name,-10}{string.Join("  ", off)}");
        }
    }

    /// <summary>Prints how well each effect can be heard over the music.</summary>
    public void Mask()
    {
        Mask("GameSceneTheme", "3-battle.sounds");
        Mask("MainMenuTheme", "4-menu.sounds");
    }

    /// <summary>Mixes a duel and a visit to the menu, measures them and saves them as WAV files.</summary>
    /// <param name="world">World whose version of the battle music to play, or null for the original version.</param>
    public void PlayScenes(string? world)
    {
        var bank = new SoundBank(folder, Console.Error.WriteLine);
        bank.Prepare([.. bank.Effects, .. bank.Music.Where(m => !m.Contains('.') || m.EndsWith("." + world, StringComparison.Ordinal))]).Wait();
        List<(string, Stereo)> scenes = [("scene-duel", Scene.Duel(bank, world)), ("scene-menu", Scene.Menu(bank))];
        foreach (var (name, sound) in scenes)
        {
            Wav.Write(Out(name + ".wav"), sound);
            Console.WriteLine(Facts.Line(name, sound));
            Console.WriteLine($"  {Loudness.Whole(sound):0.0} LUFS; every 2 s: {Course(sound, 2)}");
        }
        Sheet.Save(Out("look.png"), "", [], scenes);
    }

    /// <summary>
    /// Compares a recording of the running game with the game's log. Returns whether all sounds are present and on time, without gaps.
    /// </summary>
    /// <param name="log">Path of the game's log file.</param>
    /// <param name="recording">Path of the recording: raw samples in 32-bit floating point, stereo, 48 kHz.</param>
    public bool Hear(string log, string recording)
    {
        Dictionary<(string, int), (Stereo, int, bool)> made = [];
        return new Heard(new(recording), GetSound).Compare([.. LogLine.Read(log)]);

        (Stereo, int, bool) GetSound(LogLine line)
        {
            if (made.TryGetValue((line.Name, line.Version), out var sound)) return sound;

            var tune = tunes.Find(t => t.Name == line.Name);
            sound = tune is null
                ? (synth.Effect(line.Name, line.Version), 0, book.Version(line.Name, line.Version).Loop > 0)
                : (band.Play(tune), TuneRenderer.Frames(tune), !tune.Once);
            return made[(line.Name, line.Version)] = sound;
        }
    }

    /// <summary>Measures all effects, tunes and scenes and saves them as WAV files, with a picture of their spectrograms.</summary>
    public void MakeAll()
    {
        using var facts = new StreamWriter(Out("facts.txt"));
        facts.WriteLine(Facts.Head);
        List<(string, Stereo)> effects = [];
        List<(string, Stereo)> music = [];

        foreach (var name in book.Effects)
        {
            var versions = MakeEffect(name);
            foreach (var (title, sound) in versions) facts.WriteLine(Facts.Line(title, sound));
            effects.Add((name, versions[0].Sound));
        }

        foreach (var tune in tunes)
        {
            var sound = band.Play(tune);
            Wav.Write(Out(tune.Name + ".wav"), sound);
            facts.WriteLine($"{Facts.Line(tune.Name, sound)}  {Loudness.Whole(sound):0.0} LUFS");
            if (tune.Name.Contains('.')) sound.Dispose();
            else music.Add((tune.Name, sound));
        }

        Sheet.Save(Out("sheet.png"), "Time to the right, 60 Hz to 20 kHz upwards", effects, music);
        PlayScenes(null);
    }

    private static string Out(string file) => Path.Combine("out", file);

    private bool IsPitched(string instrument) => book[instrument][0].Layers.Any(l => l.IsPitched);

    /// <summary>Returns the musicians whose instruments have a definite pitch, unlike drums.</summary>
    private List<Player> Pitched(Tune tune) => [.. tune.Playing.Where(p => IsPitched(p.Instrument))];

    /// <summary>Computes all versions of an effect and saves them in one WAV file, one after another.</summary>
    private List<(string Name, Stereo Sound)> MakeEffect(string name)
    {
        var sounds = Enumerable.Range(1, book.Versions(name)).AsParallel().AsOrdered().Select(v => synth.Effect(name, v)).ToList();
        const int pause = Synth.Rate / 4;                   // between two versions, in audio frames
        using var row = new Stereo();
        foreach (var sound in sounds) row.Add(sound, row.Length + (row.Length > 0 ? pause : 0));
        Wav.Write(Out(name + ".wav"), row);
        return [.. sounds.Select((s, i) => (sounds.Count > 1 ? $"{name} {i + 1}" : name, s))];
    }

    /// <summary>Prints all measurements of a tune.</summary>
    private void Describe(Tune tune, Stereo sound)
    {
        var heard = new[] { "lead", "second" }
            .Where(tune.Notes.ContainsKey)
            .Select(p => $"{p} {Ears.Follow(sound, tune, p) * 100:0} %");
        var players = tune.Playing.Select(p =>
        {
            using var alone = band.Play(tune, p);
            return $"{p.Name} {Loudness.Whole(alone):0}";
        });

        Console.WriteLine($"""
            {Facts.Line(tune.Name, sound)}
              {Loudness.Whole(sound):0.0} LUFS{(tune.Once ? "" : $", seam {Ears.Seam(sound):0.00}")}
              every 4 bars: {Course(sound, 4 * tune.Beats * 60 / tune.Tempo)}
              octaves from 31 Hz: {string.Join(" ", Spectrum.Octaves(sound).Select(x => $"{x:0}"))}
              clearly heard: {string.Join(", ", heard)}
              musicians: {string.Join(", ", players)}
            """);
    }

    /// <summary>Returns the loudness of a sound over time, as a list of values in LUFS.</summary>
    /// <param name="sound">The sound to measure.</param>
    /// <param name="every">Time between two values, in seconds.</param>
    private static string Course(Stereo sound, float every) =>
        string.Join(" ", Loudness.Blocks(sound, every, every).Select(power => $"{Loudness.Lufs(power):0}"));

    /// <summary>
    /// Prints how well each effect can be heard over a tune: the number of frequency bands, out of 20, in which the effect is clearly
    /// louder, and the largest difference in decibels.
    /// </summary>
    /// <param name="music">Name of the tune.</param>
    /// <param name="file">Name of the file in which the effects are defined.</param>
    private void Mask(string music, string file)
    {
        using var played = band.Play(tunes.First(t => t.Name == music));
        var moments = Spectrum.Ear(played);

        // Level that the tune exceeds only a tenth of the time, for each band.
        var cover = moments[0].Select((_, b) => moments.Select(m => m[b]).Order().ElementAt(moments.Count * 9 / 10)).ToArray();

        var heard = book.Effects.Where(n => book[n][0].Layers[0].Line.File == file).AsParallel().Select(name =>
        {
            using var effect = synth.Effect(name, 1);
            var loudest = Spectrum.Ear(effect).MaxBy(m => m.Sum(x => MathF.Pow(10, x / 10)))!;
            float less = book[name][0].IsSolo ? 20 * MathF.Log10(1 - Mixer.SoloDepth) : 0;      // the mixer turns the music down for solo effects
            var over = loudest.Zip(cover, (x, c) => x - c - less).ToArray();
            return (Name: name, Bands: over.Count(x => x > 6), Best: over.Max());
        });

        Console.WriteLine($"over {music}: {string.Join(", ", heard.OrderBy(h => h.Bands).Select(h => $"{h.Name} {h.Bands} (+{h.Best:0})"))}");
    }
}
