using System.Diagnostics.CodeAnalysis;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// All sounds and all music of the game by name. Each is computed in the background, when it is first asked for or ahead of time
/// by <see cref="Prepare"/>. Any thread.
/// </summary>
public sealed class SoundBank
{
    private readonly SoundBook book;
    private readonly Dictionary<string, Tune> tunes;
    private readonly Dictionary<string, int> versions;      // of each effect
    private readonly Synth synth;
    private readonly TuneRenderer band;
    private readonly Action<string> log;
    private readonly SoundDiskCache? store;

    private readonly Lock door = new();                     // guards all below
    private readonly Dictionary<(string Name, int Version), Clip> clips = [];
    private readonly Dictionary<string, string> replaced = [];
    private readonly Dictionary<string, int> last = [];
    private readonly HashSet<string> unknown = [];

    [SuppressMessage("ApiDesign", "RS0030", Justification = "Which version of a sound is heard decides nothing")]
    private readonly Random random = new();

    /// <param name="folder">Where the .sounds and .tune files are. Any slip in them is a <see cref="FormatException"/> that names the place.</param>
    /// <param name="log">Hears of each name that isn't known, once.</param>
    /// <param name="finished">Folder that keeps finished sounds from run to run. Several games may share it.</param>
    public SoundBank(string folder, Action<string>? log = null, string? finished = null)
    {
        this.log = log ?? (_ => { });
        book = SoundBook.Load(folder);
        tunes = TuneReader.Load(folder, book).ToDictionary(t => t.Name);
        versions = book.Effects.ToDictionary(n => n, book.Versions);
        synth = new(book);
        band = new(book, synth);
        if (finished is not null) store = new(finished, folder);
    }

    /// <summary>Removes the finished sounds that no game uses from a folder, and nothing else.</summary>
    public static void Clear(string finished) => SoundDiskCache.Clear(finished);

    /// <summary>What can be played: effects, and music.</summary>
    public IEnumerable<string> Effects => versions.Keys;
    public IEnumerable<string> Music => tunes.Keys;

    /// <summary>
    /// A sound by its name. Of several versions it is another one than last time; "BirdHit7" is the seventh. An unknown name is silent.
    /// </summary>
    public Clip this[string name]
    {
        get
        {
            lock (door)
            {
                var (sound, version) = Find(name);
                var clip = Get(sound, version > 0 ? version : Choose(sound));
                if (!clip.IsReady) Task.Run(clip.MakeHeard);        // also if it is being prepared: others may stand before it
                return clip;
            }
        }
    }

    public bool Has(string name)
    {
        lock (door) return Versions(Find(name).Sound) > 0;
    }

    /// <summary>From now on a name means another sound: the menu's music in winter. Its own name gives it back.</summary>
    public void Replace(string name, string by)
    {
        lock (door) replaced[name] = by;
    }

    /// <summary>Computes sounds ahead of time, in all their versions, on a quarter of the cores: the game goes on meanwhile, and its sound must not stutter.</summary>
    public Task Prepare(params IEnumerable<string> names)
    {
        Clip[] wanted;
        lock (door)
        {
            wanted = [.. names.Select(n => Find(n).Sound).Distinct().SelectMany(n => Enumerable.Range(1, Math.Max(1, Versions(n))).Select(v => Get(n, v)))];
        }
        var quarter = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 4) };
        return Parallel.ForEachAsync(wanted, quarter, (clip, _) =>
        {
            clip.Make();
            return default;
        });
    }

    /// <summary>The sound that a name stands for now, and its version; 0 leaves that to chance.</summary>
    private (string Sound, int Version) Find(string name)
    {
        name = replaced.GetValueOrDefault(name, name);
        if (Versions(name) > 0) return (name, 0);
        string sound = name.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');
        bool isVersion = int.TryParse(name.AsSpan(sound.Length), out int version) && version > 0 && version <= Versions(sound);
        return isVersion ? (sound, version) : (name, 0);
    }

    private int Versions(string sound) => tunes.ContainsKey(sound) ? 1 : versions.GetValueOrDefault(sound);

    /// <summary>Any version but the one before.</summary>
    private int Choose(string sound)
    {
        int count = Versions(sound);
        if (count < 2) return 1;
        int before = last.GetValueOrDefault(sound);
        return last[sound] = before == 0 ? random.Next(count) + 1 : (before + random.Next(count - 1)) % count + 1;
    }

    private Clip Get(string sound, int version)
    {
        if (clips.TryGetValue((sound, version), out var clip)) return clip;
        if (Versions(sound) == 0 && unknown.Add(sound)) log($"No sound is called '{sound}'");
        var patch = versions.ContainsKey(sound) ? book.Version(sound, version) : null;
        bool loops = tunes.TryGetValue(sound, out var tune) ? !tune.Once : patch?.Loop > 0;
        return clips[(sound, version)] = new(sound, version, loops, () => Make(sound, version)) { IsSolo = patch?.IsSolo == true };
    }

    private SoundBuffer Make(string sound, int version)
    {
        var tune = tunes.GetValueOrDefault(sound);
        if (tune is null && !versions.ContainsKey(sound)) return SoundBuffer.Silence;
        int? end = tune is null ? null : TuneRenderer.Frames(tune);
        return store?.Get($"{sound}.{version}", end, Play) ?? Play();

        SoundBuffer Play()
        {
            try
            {
                using var made = tune is null ? synth.Effect(sound, version) : band.Play(tune);
                return new(made, end);
            }
            catch (Exception e)
            {
                log($"The sound '{sound}' can't be made and stays silent: {e}");
                return SoundBuffer.Silence;
            }
        }
    }
}
