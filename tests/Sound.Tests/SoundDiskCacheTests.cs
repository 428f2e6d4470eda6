using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Tests;

/// <summary>Tests the disk cache for computed sounds, including what happens if its files are deleted or damaged.</summary>
[FixtureLifeCycle(LifeCycle.InstancePerTestCase)]
public sealed class SoundDiskCacheTests : IDisposable
{
    /// <summary>Length of the test sound, in audio frames.</summary>
    private const int Frames = 20 * SoundBuffer.BlockFrames + 1000;

    /// <summary>Number of audio frames to read at a time.</summary>
    private const int Step = 480;

    private static readonly string soundFiles = Path.Combine(AppContext.BaseDirectory, "Sounds");

    private readonly string folder = Directory.CreateTempSubdirectory("kelthorn-sounds-").FullName;

    /// <summary>Number of times the test sound has been computed.</summary>
    private int computeCount;

    public void Dispose()
    {
        // A cache keeps a file open until it is garbage collected, and Windows can't delete a folder that contains open files.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The file is changed twice: while the sound is playing, and again before it is played a second time.</summary>
    /// <param name="fileChange">How the file is changed.</param>
    /// <param name="expectedCount">Number of times the sound should be computed.</param>
    [TestCase("stays", 1)]
    [TestCase("is removed", 4)]
    [TestCase("is cut short", 4)]
    [TestCase("is damaged", 4)]
    public void ASoundPlaysWhateverHappensToItsFile(string fileChange, int expectedCount)
    {
        PlayAndCheck(Get(), () => ChangeFile(fileChange));
        var again = Get();
        ChangeFile(fileChange);
        PlayAndCheck(again);
        Assert.That(computeCount, Is.EqualTo(expectedCount));
    }

    [Test]
    public void OnlyBlocksThatAreAboutToPlayAreInMemory()
    {
        var sound = Get();
        int loadedBlocks = 0;
        PlayAndCheck(sound, () => loadedBlocks = sound.Blocks.Count(b => b is not null));
        Assert.That(loadedBlocks, Is.InRange(2, 10));
        Assert.That(sound.Blocks, Is.All.Null);
    }

    [Test]
    public void OldVersionsAreDeletedUnlessAGameUsesThem()
    {
        string CreateFolder(string name) => Directory.CreateDirectory(Path.Combine(folder, name)).FullName;
        string unusedVersion = CreateFolder("0123456789ABCDEF"), usedVersion = CreateFolder("FEDCBA9876543210"), playersFolder = CreateFolder("Holidays");
        using (File.Open(Path.Combine(usedVersion, "in use"), FileMode.OpenOrCreate, FileAccess.Read, FileShare.Read))
        {
            _ = new SoundDiskCache(folder, soundFiles);
            Assert.That((Directory.Exists(unusedVersion), Directory.Exists(usedVersion), Directory.Exists(playersFolder)), Is.EqualTo((false, true, true)));
        }
        SoundDiskCache.Clear(folder);
        Assert.That((Directory.Exists(usedVersion), Directory.Exists(playersFolder)), Is.EqualTo((false, true)));
    }

    private SoundBuffer Get() => new SoundDiskCache(folder, soundFiles).Get("Noise.1", null, Make);

    private SoundBuffer Make()
    {
        computeCount++;
        var random = new Random(1);
        using var sound = new StereoSound(Frames);
        foreach (ref float x in sound.Left) x = random.NextSingle() - .5f;
        return new(sound);
    }

    private void ChangeFile(string fileChange)
    {
        string file = Directory.GetFiles(folder, "Noise.1", SearchOption.AllDirectories).Single();
        if (fileChange == "is removed")
        {
            File.Delete(file);
            return;
        }

        using var opened = new FileStream(file, FileMode.Open);
        switch (fileChange)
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
    /// <param name="whilePlaying">Called when a quarter of the sound has been played.</param>
    private void PlayAndCheck(SoundBuffer sound, Action? whilePlaying = null)
    {
        int countBefore = computeCount;
        var expected = Make();
        computeCount = countBefore;

        sound.AddListener();
        short[] actualSamples = new short[2 * Step], expectedSamples = new short[2 * Step];

        for (int frame = 0; frame < Frames; frame += Step)
        {
            if (frame == Frames / 4 / Step * Step)
            {
                // Windows doesn't allow changes to a file that is being read, so wait until all requested blocks have been loaded.
                SpinWait.SpinUntil(
                    () => sound.Blocks[(frame - Step) / SoundBuffer.BlockFrames + SoundBuffer.ReadAheadBlocks - 1] is not null,
                    TimeSpan.FromSeconds(20));
                whilePlaying?.Invoke();
            }
            Assert.That(SpinWait.SpinUntil(() => sound.AdvanceTo(frame), TimeSpan.FromSeconds(20)));
            sound.Read(frame, actualSamples, loops: false);
            expected.Read(frame, expectedSamples, loops: false);
            Assert.That(actualSamples.AsSpan().SequenceEqual(expectedSamples), $"frame {frame}");
        }

        sound.RemoveListener();
    }
}
