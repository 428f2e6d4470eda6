namespace Kelthorn.Sound.Tests;

[FixtureLifeCycle(LifeCycle.InstancePerTestCase)]
public class SoundBankTests
{
    private readonly List<string> log = [];
    private readonly SoundBank bank;

    public SoundBankTests() => bank = new(Path.Combine(AppContext.BaseDirectory, "Sounds"), log.Add);

    [Test]
    public void ARepeatedSoundNeverUsesTheSameVersionTwiceInARow()
    {
        var clips = Enumerable.Range(0, 50).Select(_ => bank["ArrowHit"]).ToArray();
        Assert.That(clips.Zip(clips.Skip(1)).Where(pair => pair.First == pair.Second), Is.Empty);
        Assert.That(clips.Distinct().Count(), Is.EqualTo(5));
        Assert.That(bank["BirdHit7"], Is.SameAs(bank["BirdHit7"]).And.Not.SameAs(bank["BirdHit8"]));
        Assert.That(bank["CoinsIncrease2"].Name, Is.EqualTo("CoinsIncrease2"), "the number is part of the name and doesn't select a version");
    }

    [Test]
    public void UnknownSoundsAreSilentAndReportedOnce()
    {
        var mixer = new Mixer();
        var voices = new[] { "Nothing", "Nothing", "BirdHit99", "crack", "" }.Select(name => mixer.Play(bank[name])).ToArray();
        foreach (var voice in voices) voice.Clip.Compute();
        mixer.Mix(new float[960]);
        Assert.That(voices.Select(v => v.IsPlaying), Is.All.False);
        Assert.That(log, Has.Count.EqualTo(4));
        Assert.That(bank.Has("Nothing"), Is.False);
    }

    [Test]
    public void ASoundCanBeReplaced()
    {
        bank.Replace("ButtonClick", "LevelDing");
        Assert.That(bank["ButtonClick"].Name, Is.EqualTo("LevelDing"));
        bank.Replace("ButtonClick", "ButtonClick");
        Assert.That(bank["ButtonClick"].Name, Is.EqualTo("ButtonClick"));
    }

    [Test]
    public async Task PreparedSoundsAreReady()
    {
        await bank.Prepare("GrabArrow", "LevelUp");
        Assert.That(Enumerable.Range(0, 5).Select(_ => bank["GrabArrow"]).Append(bank["LevelUp"]).All(c => c.IsReady));
    }
}
