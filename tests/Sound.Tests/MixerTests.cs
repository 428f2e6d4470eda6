using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Tests;

/// <summary>Tests the mixer with clips whose samples all have the same value, so that gains can be read directly from the output.</summary>
[FixtureLifeCycle(LifeCycle.InstancePerTestCase)]
public class MixerTests
{
    /// <summary>Number of audio frames in a tenth of a second.</summary>
    private const int Tenth = Synth.Rate / 10;

    /// <summary>Value of all samples in the test clips.</summary>
    private const float Value = .5f;

    private readonly Mixer mixer = new();

    [Test]
    public void GainAndPanReachTheOutput()
    {
        mixer.Play(Steady(Tenth), gain: .8f, pan: .5f);
        var output = Mix(Tenth);
        Assert.That(output[0], Is.EqualTo(Value * .8f * .5f).Within(.001), "left channel, from the first frame on");
        Assert.That(output[1], Is.EqualTo(Value * .8f).Within(.001), "right channel");
    }

    [TestCase(480)]
    [TestCase(1024)]
    [TestCase(Tenth)]
    public void FadeTakesItsTimeWhateverTheDeviceAsksFor(int block)
    {
        var voice = mixer.Play(Steady(5 * Tenth, loops: true));
        Mix(Tenth);
        voice.FadeOut(perSecond: .5f);

        float half = 0, last = 0;
        int frames = 0;
        for (; voice.IsPlaying && frames < 3 * Synth.Rate; frames += block)
        {
            last = Mix(block)[0];
            if (frames < Synth.Rate) half = last;
        }

        Assert.That(half, Is.EqualTo(Value / 2).Within(.03));
        Assert.That(frames, Is.EqualTo(2 * Synth.Rate).Within(block + 480));
        Assert.That(last, Is.LessThan(.03));
        Assert.That(mixer.Voices, Is.Zero);
    }

    [Test]
    public void NothingClicks()
    {
        var voice = mixer.Play(Steady(Tenth, loops: true));
        List<float> output = [.. Mix(Tenth)];
        voice.Pan = -1;
        output.AddRange(Mix(Tenth));
        voice.Loops = false;                                // plays to the end of the current loop
        output.AddRange(Mix(3 * Tenth));
        voice = mixer.Play(Steady(Tenth, loops: true));
        output.AddRange(Mix(Tenth / 2));
        voice.Stop();
        output.AddRange(Mix(Tenth));

        var steps = Enumerable.Range(2, output.Count - 2).Select(i => Math.Abs(output[i] - output[i - 2]));
        Assert.That(steps.Max(), Is.LessThan(.01));
        Assert.That(output[^1], Is.Zero);
    }

    [Test]
    public void SilentVoiceGoesOnAndCanBeHeardAgain()
    {
        var wind = mixer.Play(Steady(Tenth, loops: true), gain: 0);
        Mix(5 * Tenth);
        wind.FadeTo(1, perSecond: 10);
        Assert.That(Mix(2 * Tenth)[^1], Is.EqualTo(Value).Within(.001));
    }

    [Test]
    public void AHeldVoiceGoesOnWhereItWas()
    {
        const int block = Tenth / 10;
        var voice = mixer.Play(Steady(10 * block));
        Mix(2 * block);
        voice.IsHeld = true;
        Mix(block);                                         // fades out
        Assert.That(Mix(20 * block), Is.All.Zero);
        voice.IsHeld = false;
        Mix(6 * block);
        Assert.That(Mix(block)[0], Is.EqualTo(Value).Within(.001));
        Mix(block);
        Assert.That(voice.IsPlaying, Is.False);
    }

    [TestCase(1, 1000)]
    [TestCase(2, 500)]
    [TestCase(.5f, 2000)]
    public void PitchChangesTheSpeed(float pitch, int frames)
    {
        mixer.Play(Steady(1000), pitch: pitch);
        Assert.That(Sounding(Mix(Tenth)), Is.EqualTo((0, frames)));
    }

    [TestCase(3000)]
    [TestCase(2000)]
    public void NextPieceBeginsOnTheBeatWhileTheLastNotesRing(int frames)
    {
        var start = mixer.Play(Steady(frames, end: 2000), pan: -1, music: true);
        var theme = mixer.PlayAfter(start, Steady(Tenth, loops: true));
        theme.Pan = 1;

        var output = Mix(700).Concat(Mix(700)).Concat(Mix(700)).ToArray();
        Assert.That(start.IsPlaying, Is.False);
        start.Stop();
        output = [.. output, .. Mix(Tenth)];
        Assert.That(Sounding(output, channel: 0), Is.EqualTo((0, frames)), "the first tune rings out");
        Assert.That(Sounding(output, channel: 1).From, Is.EqualTo(2000));
        Assert.That(theme.IsPlaying, Is.True);
    }

    [Test]
    public void PieceThatWaitsCanBeStopped()
    {
        var start = mixer.Play(Steady(Tenth), pan: -1, music: true);
        var theme = mixer.PlayAfter(start, Steady(Tenth));
        theme.Stop();
        Assert.That(Sounding(Mix(3 * Tenth), channel: 1), Is.EqualTo((-1, 0)));
        Assert.That(mixer.Voices, Is.Zero);
    }

    [Test]
    public void MusicGivesWayToASolo()
    {
        mixer.Play(Steady(Tenth, loops: true), pan: -1, music: true);
        mixer.Play(Steady(5 * Tenth, isSolo: true), gain: .01f, pan: 1);
        Assert.That(Mix(5 * Tenth)[^2], Is.EqualTo(Value * (1 - Mixer.SoloDepth)).Within(.01));
        Assert.That(Mix(30 * Tenth)[^2], Is.EqualTo(Value).Within(.01));
    }

    [Test]
    public void SwitchesSilenceTheirKind()
    {
        mixer.Play(Steady(Tenth, loops: true), pan: -1);
        mixer.Play(Steady(Tenth, loops: true), pan: 1, music: true);
        mixer.Music = 0;
        mixer.Effects = .5f;
        var output = Mix(Tenth);
        Assert.That(output[^2], Is.EqualTo(Value / 2).Within(.001));
        Assert.That(output[^1], Is.Zero);
    }

    [Test]
    public void ClipThatIsNotReadyIsAwaitedAsLongAsItMakesSense()
    {
        var ready = new ManualResetEventSlim();
        var effect = mixer.Play(Slow(ready));
        var music = mixer.Play(Slow(ready), music: true);
        Mix(Synth.Rate);
        Assert.That(effect.IsPlaying, Is.False, "an effect that starts a second late would no longer fit the action");
        Assert.That(music.IsPlaying, Is.True);

        ready.Set();
        music.Clip.Make();
        Assert.That(Sounding(Mix(Tenth)), Is.EqualTo((0, 1000)));
    }

    [Test]
    public void MixingGoesOnWhileTheGamePlaysAndStops()
    {
        var clip = Steady(1000, loops: true);
        var game = Task.Run(() =>
        {
            var random = new Random(1);
            for (int i = 0; i < 20000; i++)
            {
                var voice = mixer.Play(clip, pitch: float.NaN, music: i % 2 == 0);
                voice.Pan = random.NextSingle();
                voice.Gain = 1 / 0f;
                voice.Stop();
                if (i % 100 == 0) Thread.Yield();
            }
        });

        var output = new float[960];
        while (!game.IsCompleted) mixer.Mix(output);
        game.Wait();
        for (int i = 0; i < 3; i++) mixer.Mix(output);
        Assert.That(output.Any(x => x != 0), Is.False);
        Assert.That(mixer.Voices, Is.Zero);

        for (int i = 0; i < 33; i++) mixer.Play(clip);
        mixer.Mix(output);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 10; i++) mixer.Mix(output);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero, "bytes allocated on the sound device's thread");
    }

    private static Clip Steady(int frames, bool loops = false, int? end = null, bool isSolo = false)
    {
        using var sound = new Stereo(frames);
        sound.Left.Fill(Value);
        sound.Right.Fill(Value);
        var clip = new Clip("steady", 1, loops, () => new(sound, end)) { IsSolo = isSolo };
        clip.Make();
        return clip;
    }

    private static Clip Slow(ManualResetEventSlim ready) => new("slow", 1, false, () =>
    {
        ready.Wait();
        return Steady(1000).Recording!;
    });

    private float[] Mix(int frames)
    {
        var output = new float[2 * frames];
        mixer.Mix(output);
        return output;
    }

    /// <summary>Returns the first audible frame, or -1 if there is none, and the number of audible frames.</summary>
    private static (int From, int Count) Sounding(float[] output, int channel = 0)
    {
        var frames = Enumerable.Range(0, output.Length / 2).Where(i => output[2 * i + channel] != 0).ToArray();
        return frames.Length == 0 ? (-1, 0) : (frames[0], frames.Length);
    }
}
