using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Tests;

/// <summary>Tests the disk cache for computed sounds, including what happens if its files are deleted or damaged.</summary>
[FixtureLifeCycle(LifeCycle.InstancePerTestCase)]
public sealed class SoundStoreTests : IDisposable
{
    /// <summary>Length of the test sound, in audio frames.</summary>
    private const int Frames = 20 * SoundBuffer.Block + 1000;

    /// <summary>Number of audio frames to read at a time.</summary>
    private const int Step = 480;

    private static readonly string books = Path.Combine(AppContext.BaseDirectory, "Sounds");

    private readonly string folder = Directory.CreateTempSubdirectory("kelthorn-sounds-").FullName;
    /// <summary>How often the test sound has been computed.</summary>
    private int made;

    public void Dispose()
    {
        // A cache keeps a file open until it is garbage collected, and Windows can't delete a folder that contains open files.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The file is changed twice: while the sound is playing, and again before it is played a second time.</summary>
    /// <param name="fate">How the file is changed.</param>
    /// <param name="times">How often the sound should be computed.</param>
    [TestCase("stays", 1)]
    [TestCase("is removed", 4)]
    [TestCase("is cut short", 4)]
    [TestCase("is damaged", 4)]
    public void ASoundIsHeardWhateverHappensToItsFile(string fate, int times)
    {
        Listen(Get(), () => Suffer(fate));
        var again = Get();
        Suffer(fate);
        Listen(again);
        Assert.That(made, Is.EqualTo(times));
    }

    [Test]
    public void OnlyWhatIsHeardIsInMemory()
    {
        var sound = Get();
        int most = 0;
        Listen(sound, () => most = sound.Blocks.Count(b => b is not null));
        Assert.That(most, Is.InRange(2, 10));
        Assert.That(sound.Blocks, Is.All.Null);
    }

    [Test]
    public void FormerVersionsGoUnlessAGameUsesThem()
    {
        string Make(string name) => Directory.CreateDirectory(Path.Combine(folder, name)).FullName;
        string former = Make("0123456789ABCDEF"), used = Make("FEDCBA9876543210"), players = Make("Holidays");
        using (File.Open(Path.Combine(used, "in use"), FileMode.OpenOrCreate, FileAccess.Read, FileShare.Read))
        {
            _ = new SoundDiskCache(folder, books);
            Assert.That((Directory.Exists(former), Directory.Exists(used), Directory.Exists(players)), Is.EqualTo((false, true, true)));
        }
        SoundDiskCache.Clear(folder);
        Assert.That((Directory.Exists(used), Directory.Exists(players)), Is.EqualTo((false, true)));
    }

    private SoundBuffer Get() => new SoundDiskCache(folder, books).Get("Noise.1", null, Make);

    private SoundBuffer Make()
    {
        made++;
        var random = new Random(1);
        using var sound = new Stereo(Frames);
        foreach (ref float x in sound.Left) x = random.NextSingle() - .5f;
        return new(sound);
    }

    private void Suffer(string fate)
    {
        string file = Directory.GetFiles(folder, "Noise.1", SearchOption.AllDirectories).Single();
        if (fate == "is removed")
        {
            File.Delete(file);
            return;
        }
        using var opened = new FileStream(file, FileMode.Open);
        switch (fate)
        {
            case "is cut short": opened.SetLength(opened.Length / 2); break;
            case "is damaged":
                opened.Position = opened.Length * 2 / 3;
                opened.Write(new byte[100]);
                break;
        }
    }

    /// <summary>Plays a sound from the cache and checks that it is the test sound.</summary>
    /// <param name="sound">The sound to play.</param>
    /// <param name="inBetween">Called when a quarter of the sound has been played.</param>
    private void Listen(SoundBuffer sound, Action? inBetween = null)
    {
        int before = made;
        var expected = Make();
        made = before;

        sound.AddListener();
        short[] heard = new short[2 * Step], right = new short[2 * Step];

        for (int frame = 0; frame < Frames; frame += Step)
        {
            if (frame == Frames / 4 / Step * Step)
            {
                // Windows doesn't allow changes to a file that is being read, so wait until all requested blocks have been loaded.
                SpinWait.SpinUntil(() => sound.Blocks[(frame - Step) / SoundBuffer.Block + SoundBuffer.Ahead - 1] is not null, TimeSpan.FromSeconds(20));
                inBetween?.Invoke();
            }
            Assert.That(SpinWait.SpinUntil(() => sound.Reach(frame), TimeSpan.FromSeconds(20)));
            sound.Read(frame, heard, round: false);
            expected.Read(frame, right, round: false);
            Assert.That(heard.AsSpan().SequenceEqual(right), $"frame {frame}");
        }

        sound.RemoveListener();
    }
}
