using System.Diagnostics.CodeAnalysis;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound;

/// <summary>
/// All of the game's sound effects and tunes, accessed by name. Each is synthesised in the background when it is first requested, or ahead
/// of time by <see cref="Prepare"/>. Thread-safe.
/// </summary>
public sealed class SoundBank
{
    private readonly SoundBook book;
    private readonly Dictionary<string, Tune> tunes;
    private readonly Dictionary<string, int> versionCounts;  // keyed by effect name; tunes have only one version
    private readonly Synth synth;
    private readonly TuneRenderer tuneRenderer;
    private readonly Action<string> log;
    private readonly SoundDiskCache? diskCache;

    private readonly Lock sync = new();                     // guards all fields below
    private readonly Dictionary<(string Name, int Version), Clip> clips = [];
    private readonly Dictionary<string, string> replacements = [];
    private readonly Dictionary<string, int> lastVersions = [];
    private readonly HashSet<string> unknownNames = [];

    [SuppressMessage("ApiDesign", "RS0030", Justification = "The choice between versions of a sound doesn't affect the game")]
    private readonly Random random = new();

    /// <param name="folder">
    /// Folder with the .sounds and .tune files. An error in these files throws a <see cref="FormatException"/> with the file name and line
    /// number.
    /// </param>
    /// <param name="log">Called with a message when an unknown name is first requested, or when a sound can't be synthesised.</param>
    /// <param name="cacheFolder">
    /// Folder where synthesised sounds are cached between runs, or null for no cache. Several game clients can share it.
    /// </param>
    public SoundBank(string folder, Action<string>? log = null, string? cacheFolder = null)
    {
        this.log = log ?? (_ => { });
        book = SoundBook.Load(folder);
        tunes = TuneReader.Load(folder, book).ToDictionary(t => t.Name);
        versionCounts = book.Effects.ToDictionary(n => n, book.GetVersionCount);
        synth = new(book);
        tuneRenderer = new(book, synth);
        if (cacheFolder is not null) diskCache = new(cacheFolder, folder);
    }

    /// <summary>Deletes all cached sounds, except those in use by a running game client. Leaves other files in the folder alone.</summary>
    public static void Clear(string cacheFolder) => SoundDiskCache.Clear(cacheFolder);

    public IEnumerable<string> EffectNames => versionCounts.Keys;
    public IEnumerable<string> TuneNames => tunes.Keys;

    /// <summary>
    /// Gets a clip by name and starts synthesising it if it isn't ready. Picks a random version if there are several, but never the same
    /// one twice in a row. "BirdHit7" requests the seventh version. An unknown name returns a silent clip.
    /// </summary>
    public Clip this[string name]
    {
        get
        {
            lock (sync)
            {
                var (sound, version) = Resolve(name);
                var clip = GetClip(sound, version > 0 ? version : PickVersion(sound));

                // Needed even if Prepare has been called for this clip, because other clips may be ahead of it in the queue.
                if (!clip.IsReady) Task.Run(clip.ComputeAndPreload);
                return clip;
            }
        }
    }

    public bool Has(string name)
    {
        lock (sync) return GetVersionCount(Resolve(name).Sound) > 0;
    }

    /// <summary>
    /// Redirects a sound name to another sound, for example to change the menu music in winter. Pass the same name twice to restore the
    /// original.
    /// </summary>
    public void Replace(string name, string replacement)
    {
        lock (sync) replacements[name] = replacement;
    }

    /// <summary>
    /// Synthesises all versions of the given sounds ahead of time. Uses only a quarter of the CPU cores, so that the game and its sound
    /// don't stutter.
    /// </summary>
    public Task Prepare(params IEnumerable<string> names)
    {
        Clip[] requestedClips;
        lock (sync)
        {
            var sounds = names.Select(n => Resolve(n).Sound).Distinct();
            requestedClips = [.. sounds.SelectMany(n => Enumerable.Range(1, Math.Max(1, GetVersionCount(n))).Select(v => GetClip(n, v)))];
        }

        var options = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 4) };
        return Parallel.ForEachAsync(requestedClips, options, (clip, _) =>
        {
            clip.Compute();
            return default;
        });
    }

    /// <summary>
    /// Splits a requested name such as "BirdHit7" into sound and version, after applying <see cref="Replace"/>. The version is 0 if the
    /// name doesn't specify one.
    /// </summary>
    private (string Sound, int Version) Resolve(string name)
    {
        name = replacements.GetValueOrDefault(name, name);
        if (GetVersionCount(name) > 0) return (name, 0);
        string sound = name.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');
        bool isVersion = int.TryParse(name.AsSpan(sound.Length), out int version) && version > 0 && version <= GetVersionCount(sound);
        return isVersion ? (sound, version) : (name, 0);
    }

    private int GetVersionCount(string sound) => tunes.ContainsKey(sound) ? 1 : versionCounts.GetValueOrDefault(sound);

    /// <summary>Picks a random version of a sound, but not the one that was picked last time.</summary>
    private int PickVersion(string sound)
    {
        int count = GetVersionCount(sound);
        if (count < 2) return 1;
        int previous = lastVersions.GetValueOrDefault(sound);
        int version = previous == 0 ? random.Next(count) + 1 : (previous + random.Next(count - 1)) % count + 1;
        lastVersions[sound] = version;
        return version;
    }

    private Clip GetClip(string sound, int version)
    {
        if (clips.TryGetValue((sound, version), out var clip)) return clip;
        if (GetVersionCount(sound) == 0 && unknownNames.Add(sound)) log($"There is no sound called '{sound}'");
        var patch = versionCounts.ContainsKey(sound) ? book.GetPatch(sound, version) : null;
        bool loops = tunes.TryGetValue(sound, out var tune) ? !tune.PlaysOnce : patch?.LoopSeconds > 0;
        return clips[(sound, version)] = new(sound, version, loops, () => Compute(sound, version)) { IsSolo = patch?.IsSolo == true };
    }

    private SoundBuffer Compute(string sound, int version)
    {
        var tune = tunes.GetValueOrDefault(sound);
        if (tune is null && !versionCounts.ContainsKey(sound)) return SoundBuffer.Silence;
        int? end = tune is null ? null : TuneRenderer.GetFrameCount(tune);
        return diskCache?.Get($"{sound}.{version}", end, Synthesize) ?? Synthesize();

        SoundBuffer Synthesize()
        {
            try
            {
                using var samples = tune is null ? synth.CreateEffect(sound, version) : tuneRenderer.Render(tune);
                return new(samples, end);
            }
            catch (Exception e)
            {
                log($"The sound '{sound}' stays silent because it can't be computed: {e}");
                return SoundBuffer.Silence;
            }
        }
    }
}
