using Kelthorn.Sound.Synthesis;

namespace Kelthorn.Sound.Tests;

/// <summary>Tests the mixer with clips whose samples all have the same value, so that gains can be read directly from the output.</summary>
[FixtureLifeCycle(LifeCycle.InstancePerTestCase)]
public class MixerTests
{
    /// <summary>Number of audio frames in a tenth of a second.</summary>
    private const int TenthSecond = Synth.SampleRate / 10;

    /// <summary>Value of all samples in the test clips.</summary>
    private const float SampleValue = .5f;

    private readonly Mixer mixer = new();

    [Test]
    public void GainAndPanReachTheOutput()
    {
        mixer.Play(CreateSteadyClip(TenthSecond), gain: .8f, pan: .5f);
        var output = Mix(TenthSecond);
        Assert.That(output[0], Is.EqualTo(SampleValue * .8f * .5f).Within(.001), "left channel, from the first frame on");
        Assert.That(output[1], Is.EqualTo(SampleValue * .8f).Within(.001), "right channel");
    }

    [TestCase(480)]
    [TestCase(1024)]
    [TestCase(TenthSecond)]
    public void TheFadeTimeDoesNotDependOnTheBlockSize(int blockSize)
    {
        var voice = mixer.Play(CreateSteadyClip(5 * TenthSecond, loops: true));
        Mix(TenthSecond);
        voice.FadeOut(gainPerSecond: .5f);

        float valueAfterOneSecond = 0, lastValue = 0;
        int frames = 0;
        for (; voice.IsPlaying && frames < 3 * Synth.SampleRate; frames += blockSize)
        {
            lastValue = Mix(blockSize)[0];
            if (frames < Synth.SampleRate) valueAfterOneSecond = lastValue;
        }

        Assert.That(valueAfterOneSecond, Is.EqualTo(SampleValue / 2).Within(.03));
        Assert.That(frames, Is.EqualTo(2 * Synth.SampleRate).Within(blockSize + 480));
        Assert.That(lastValue, Is.LessThan(.03));
        Assert.That(mixer.VoiceCount, Is.Zero);
    }

    [Test]
    public void VoiceChangesDoNotCauseClicks()
    {
        var voice = mixer.Play(CreateSteadyClip(TenthSecond, loops: true));
        List<float> output = [.. Mix(TenthSecond)];
        voice.Pan = -1;
        output.AddRange(Mix(TenthSecond));
        voice.Loops = false;                                // plays to the end of the current loop
        output.AddRange(Mix(3 * TenthSecond));
        voice = mixer.Play(CreateSteadyClip(TenthSecond, loops: true));
        output.AddRange(Mix(TenthSecond / 2));
        voice.Stop();
        output.AddRange(Mix(TenthSecond));

        var steps = Enumerable.Range(2, output.Count - 2).Select(i => Math.Abs(output[i] - output[i - 2]));
        Assert.That(steps.Max(), Is.LessThan(.01));
        Assert.That(output[^1], Is.Zero);
    }

    [Test]
    public void ASilentVoiceKeepsPlayingAndCanFadeIn()
    {
        var wind = mixer.Play(CreateSteadyClip(TenthSecond, loops: true), gain: 0);
        Mix(5 * TenthSecond);
        wind.FadeTo(1, gainPerSecond: 10);
        Assert.That(Mix(2 * TenthSecond)[^1], Is.EqualTo(SampleValue).Within(.001));
    }

    [Test]
    public void APausedVoiceContinuesFromItsPosition()
    {
        const int block = TenthSecond / 10;
        var voice = mixer.Play(CreateSteadyClip(10 * block));
        Mix(2 * block);
        voice.IsPaused = true;
        Mix(block);                                         // fades out
        Assert.That(Mix(20 * block), Is.All.Zero);
        voice.IsPaused = false;
        Mix(6 * block);
        Assert.That(Mix(block)[0], Is.EqualTo(SampleValue).Within(.001));
        Mix(block);
        Assert.That(voice.IsPlaying, Is.False);
    }

    [TestCase(1, 1000)]
    [TestCase(2, 500)]
    [TestCase(.5f, 2000)]
    public void PitchChangesTheSpeed(float pitch, int frames)
    {
        mixer.Play(CreateSteadyClip(1000), pitch: pitch);
        Assert.That(FindAudibleFrames(Mix(TenthSecond)), Is.EqualTo((0, frames)));
    }

    [TestCase(3000)]
    [TestCase(2000)]
    public void TheNextTuneStartsOnTheBeatWhileTheLastNotesRingOut(int frames)
    {
        var start = mixer.Play(CreateSteadyClip(frames, end: 2000), pan: -1, music: true);
        var theme = mixer.PlayAfter(start, CreateSteadyClip(TenthSecond, loops: true));
        theme.Pan = 1;

        var output = Mix(700).Concat(Mix(700)).Concat(Mix(700)).ToArray();
        Assert.That(start.IsPlaying, Is.False);
        start.Stop();
        output = [.. output, .. Mix(TenthSecond)];
        Assert.That(FindAudibleFrames(output, channel: 0), Is.EqualTo((0, frames)), "the first tune rings out");
        Assert.That(FindAudibleFrames(output, channel: 1).From, Is.EqualTo(2000));
        Assert.That(theme.IsPlaying, Is.True);
    }

    [Test]
    public void AQueuedTuneCanBeStopped()
    {
        var start = mixer.Play(CreateSteadyClip(TenthSecond), pan: -1, music: true);
        var theme = mixer.PlayAfter(start, CreateSteadyClip(TenthSecond));
        theme.Stop();
        Assert.That(FindAudibleFrames(Mix(3 * TenthSecond), channel: 1), Is.EqualTo((-1, 0)));
        Assert.That(mixer.VoiceCount, Is.Zero);
    }

    [Test]
    public void SoloClipsLowerTheMusic()
    {
        mixer.Play(CreateSteadyClip(TenthSecond, loops: true), pan: -1, music: true);
        mixer.Play(CreateSteadyClip(5 * TenthSecond, isSolo: true), gain: .01f, pan: 1);
        Assert.That(Mix(5 * TenthSecond)[^2], Is.EqualTo(SampleValue * (1 - Mixer.MaxSoloDucking)).Within(.01));
        Assert.That(Mix(30 * TenthSecond)[^2], Is.EqualTo(SampleValue).Within(.01));
    }

    [Test]
    public void EffectsAndMusicHaveSeparateVolumes()
    {
        mixer.Play(CreateSteadyClip(TenthSecond, loops: true), pan: -1);
        mixer.Play(CreateSteadyClip(TenthSecond, loops: true), pan: 1, music: true);
        mixer.MusicVolume = 0;
        mixer.EffectsVolume = .5f;
        var output = Mix(TenthSecond);
        Assert.That(output[^2], Is.EqualTo(SampleValue / 2).Within(.001));
        Assert.That(output[^1], Is.Zero);
    }

    [Test]
    public void LateMusicStillPlaysButLateEffectsDoNot()
    {
        var ready = new ManualResetEventSlim();
        var effect = mixer.Play(CreateSlowClip(ready));
        var music = mixer.Play(CreateSlowClip(ready), music: true);
        Mix(Synth.SampleRate);
        Assert.That(effect.IsPlaying, Is.False, "an effect that starts a second late would no longer fit the action");
        Assert.That(music.IsPlaying, Is.True);

        ready.Set();
        music.Clip.Compute();
        Assert.That(FindAudibleFrames(Mix(TenthSecond)), Is.EqualTo((0, 1000)));
    }

    [Test]
    public void MixingIsThreadSafeAndAllocatesNoMemory()
    {
        var clip = CreateSteadyClip(1000, loops: true);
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
        Assert.That(mixer.VoiceCount, Is.Zero);

        for (int i = 0; i < 33; i++) mixer.Play(clip);
        mixer.Mix(output);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 10; i++) mixer.Mix(output);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero, "bytes allocated on the sound device's thread");
    }

    private static Clip CreateSteadyClip(int frames, bool loops = false, int? end = null, bool isSolo = false)
    {
        using var sound = new StereoSound(frames);
        sound.Left.Fill(SampleValue);
        sound.Right.Fill(SampleValue);
        var clip = new Clip("steady", 1, loops, () => new(sound, end)) { IsSolo = isSolo };
        clip.Compute();
        return clip;
    }

    private static Clip CreateSlowClip(ManualResetEventSlim ready) => new("slow", 1, false, () =>
    {
        ready.Wait();
        return CreateSteadyClip(1000).Buffer!;
    });

    private float[] Mix(int frames)
    {
        var output = new float[2 * frames];
        mixer.Mix(output);
        return output;
    }

    /// <summary>Returns the index of the first audible frame in a channel (-1 if there is none) and the number of audible frames.</summary>
    private static (int From, int Count) FindAudibleFrames(float[] output, int channel = 0)
    {
        var frames = Enumerable.Range(0, output.Length / 2).Where(i => output[2 * i + channel] != 0).ToArray();
        return frames.Length == 0 ? (-1, 0) : (frames[0], frames.Length);
    }
}
