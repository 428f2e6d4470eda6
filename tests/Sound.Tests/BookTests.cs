using System.Collections.Concurrent;
using Kelthorn.Sound.Scores;
using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Tests;

/// <summary>Tests the sounds and tunes in content/Sounds, and the error messages for mistakes in these files.</summary>
public class BookTests
{
    private static readonly string folder = Path.Combine(AppContext.BaseDirectory, "Sounds");

    private readonly SoundBook book = SoundBook.Load(folder);

    [Test]
    public void EveryEffectHasTheRightLoudness()
    {
        var synth = new Synth(book);
        var errors = new ConcurrentBag<string>();
        Parallel.ForEach(book.Effects, name =>
        {
            foreach (int version in Enumerable.Range(1, book.GetVersionCount(name)))
            {
                using var sound = synth.CreateEffect(name, version);
                foreach (var error in FindErrors(sound, book.GetPatch(name, version).TargetLoudness, Loudness.GetMax(sound)))
                    errors.Add($"{name} {version} {error}");
            }
        });
        Assert.That(errors, Is.Empty);
    }

    [Test]
    public void EveryTuneHasTheRightLoudness()
    {
        var renderer = new TuneRenderer(book, new(book));

        // Some tunes have many variants, such as "GameSceneTheme.Ice". To save time, only those of a short tune are tested.
        var tunes = TuneReader.Load(folder, book)
            .Where(t => !t.Name.Contains('.') || t.Name.StartsWith("GameSceneThemeStart.", StringComparison.Ordinal))
            .OrderByDescending(t => t.Length);
        var errors = new ConcurrentBag<string>();

        // Each tune takes 100 MB of memory while it is rendered.
        Parallel.ForEach(tunes, new ParallelOptions { MaxDegreeOfParallelism = 4 }, tune =>
        {
            using var sound = renderer.Render(tune);
            foreach (var error in FindErrors(sound, tune.TargetLoudness, Loudness.GetAverage(sound))) errors.Add($"{tune.Name} {error}");
        });
        Assert.That(errors, Is.Empty);
    }

    /// <summary>
    /// A tune's samples must not be on the managed heap, because the garbage collector would hold on to that much memory for a long time.
    /// </summary>
    [Test]
    public void MusicIsComputedInUnmanagedMemory()
    {
        var tune = TuneReader.Load(folder, book).MaxBy(TuneRenderer.GetFrameCount)!;
        long before = GC.GetAllocatedBytesForCurrentThread();
        new TuneRenderer(book, new(book)).Render(tune).Dispose();
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Assert.That(allocated, Is.LessThan(TuneRenderer.GetFrameCount(tune) * sizeof(float)), "less than the size of a single channel");
    }

    [TestCase("Hit: noise fall .1 | sine 440 fal .2", "a.sounds, line 1: 'fal' is neither a number nor a known word")]
    [TestCase("# wood\n\nHit x2:\n  sine 440 fall", "a.sounds, line 4: something is missing after 'fall'")]
    [TestCase("Hit: sine 44o", "a.sounds, line 1: '44o' is neither a number")]
    [TestCase("Hit: sine", "a.sounds, line 1: 'sine' needs a pitch")]
    [TestCase("Hit room cave .1: noise", "a.sounds, line 1: no room is called 'cave'")]
    [TestCase("Hit: body wood 200", "a.sounds, line 1: no material is called 'wood'")]
    [TestCase("Hit: noise\nFall:\n  use Hitt", "a.sounds, line 3: no sound or instrument is called 'Hitt'")]
    [TestCase("Hit: use Fall\nFall: use Hit", "a.sounds, line 2: 'Hit' uses itself")]
    [TestCase("Hit: say q9 300", "a.sounds, line 1: there is no sound for the letter 'q'")]
    [TestCase("  noise", "a.sounds, line 1: these layers belong to no sound")]
    public void MistakesInSoundsAreReportedWithTheirLine(string text, string expected) => Assert.That(
        () =>
        {
            var faultyBook = new SoundBook();
            faultyBook.Read("a.sounds", text);
            faultyBook.Check();
        },
        Throws.TypeOf<FormatException>().With.Message.StartsWith(expected));

    [TestCase("lead = fiddle", "a.tune, line 2: no instrument is called 'fiddle'")]
    [TestCase("part a\nchords | C | Hm |\nplay a", "a.tune, line 3: 'h' is no note")]
    [TestCase("lead = harp\npart a\nchords | C | F |\nlead | c4 | (d e |\nplay a", "a.tune, line 5: a bracket is not closed")]
    [TestCase("lead = harp\npart a\nchords | C | F |\nlead | c4 | d |\nlead | e |\nplay a", "a.tune, line 5: 'lead' has 3 bars, the chords of part a have 2")]
    [TestCase("part a\nchords | C |\nlead | c |\nplay a", "a.tune, line 4: no player is called 'lead'")]
    [TestCase("part a\nchords | C |\nplay b", "a.tune, line 4: no part is called 'b'")]
    [TestCase("part a\nchords | C |\nplay a\ncolour Ice key x minor", "a.tune, line 5: 'x' is no note")]
    public void MistakesInTunesAreReportedWithTheirLine(string text, string expected) => Assert.That(
        () => TuneReader.Read("a.tune", "tune Test\n" + text, book),
        Throws.TypeOf<FormatException>().With.Message.StartsWith(expected));

    [Test]
    public void TunesAreParsed()
    {
        const string text = """
            tune Test key c major beats 4
            lead = harp
            comp = guitar at c4 voices 3
            part a
              chords | C | F |
              lead | e4 - (f g) . | a d5! . . |
              comp | x - - - |
            part b = a
              lead | c |
            play a b
            colour Dark key a minor
            """;
        var (plain, dark) = (TuneReader.Read("a.tune", text, book)[0], TuneReader.Read("a.tune", text, book)[1]);

        Assert.That(plain.Notes["lead"].Select(n => $"{n.Beat}+{n.Length} {n.Pitch}"), Is.EqualTo(
            new[] { "0+2 e4", "2+0.5 f4", "2.5+0.5 g4", "4+1 a4", "5+1 d5", "8+4 c4", "12+4 c4" }));
        Assert.That(plain.Notes["comp"].Select(n => n.Pitch.Semitone % 12).Take(6), Is.EquivalentTo(new[] { 0, 4, 7, 5, 9, 0 }));
        Assert.That(dark.Name, Is.EqualTo("Test.Dark"));
        Assert.That(dark.Notes["lead"].Select(n => n.Pitch.ToString()).Take(3), Is.EqualTo(new[] { "c4", "d4", "e4" }));
    }

    private static IEnumerable<string> FindErrors(StereoSound sound, float expectedLoudness, float loudness)
    {
        float peak = 0;
        foreach (float x in sound.Left) peak = MathF.Max(peak, MathF.Abs(x));                 // if a sample is NaN, so is the peak
        foreach (float x in sound.Right) peak = MathF.Max(peak, MathF.Abs(x));
        if (!(peak < .9f)) yield return $"has a peak of {peak}";
        if (!(Math.Abs(loudness - expectedLoudness) < .5f))
            yield return $"has a loudness of {loudness:0.0} instead of {expectedLoudness} LUFS";
    }
}
