using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Sound;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Tests;

public class SoundTest
{
    private const string Sound = "BowShot", Music = "MainMenuTheme";

    private static readonly SoundBank bank = new(Path.Combine(AppContext.BaseDirectory, "content", "Sounds"));

    private StartedGame game = null!;
    private Mixer mixer = null!;

    [SetUp]
    public void SetUp()
    {
        game = new StartedGame();
        SoundsMap.I.Object.DestroyNow();                    // the game's own SoundsMap waits for a sound device
        mixer = new Mixer();
        game.Stage.Add(new SoundsMap(Task.FromResult(bank), mixer, preparesAhead: false));
        Assert.That(game.Stage.RunUntil(() => SoundsMap.I.IsReady));
    }

    [TearDown]
    public void TearDown() => game.Dispose();

    [Test]
    public void AnOwnerPlaysEachSoundOnlyOnce()
    {
        object me = new(), other = new();
        var first = SoundManager.PlayOwnedSound(me, Sound)!;
        Assert.That(SoundManager.PlayOwnedSound(me, Sound), Is.Null);
        var restarted = SoundManager.PlayOwnedSound(me, Sound, restart: true)!;
        var otherOwnersSound = SoundManager.PlayOwnedSound(other, Sound, loop: true)!;
        Assert.That(SoundManager.PlayOwnedSound(other, Sound, restart: true), Is.Null, "a loop isn't restarted");

        SoundManager.SetOwnedSoundVolume(me, Sound, 3);
        Assert.That(SoundManager.GetOwnedSoundVolume(me, Sound), Is.EqualTo(1));
        SoundManager.StopAllSoundsOf(me);
        MixSamples();
        Assert.That((first.IsPlaying, restarted.IsPlaying, otherOwnersSound.IsPlaying), Is.EqualTo((false, false, true)));
    }

    /// <summary>A seasonal theme must also work if it is applied before the sounds have loaded.</summary>
    [Test]
    public void TheMenuMusicDependsOnTheSeason()
    {
        SoundsMap.I.Object.DestroyNow();
        var loading = new TaskCompletionSource<SoundBank>();
        game.Stage.Add(new SoundsMap(loading.Task, mixer, preparesAhead: false));
        EnvironmentManager.Instance.Apply(EnvironmentManager.GetEnvironmentConfig("Snow")!);
        loading.SetResult(bank);
        Assert.That(game.Stage.RunUntil(() => SoundsMap.I.IsReady));
        Assert.That(SoundsMap.I.GetClip(Music), Is.SameAs(bank[$"{Music}.Winter"]));
        EnvironmentManager.Instance.Apply(EnvironmentManager.GetEnvironmentConfig("Camp")!);
        Assert.That(SoundsMap.I.GetClip(Music), Is.Not.SameAs(bank[$"{Music}.Winter"]));
    }

    [Test]
    public void ASceneChangeStopsAllButPersistentMusic()
    {
        var loop = SoundManager.PlaySound(Sound, loop: true)!;
        SoundManager.StopMusic(Music);
        var persistentMusic = SoundManager.PlayMusic(Music, loop: true, keepOnStop: true)!;
        var music = SoundManager.PlayMusic("GameSceneTheme", loop: true)!;
        SoundManager.SetMusicEnabled(false);
        MixSamples();
        Assert.That((persistentMusic.IsPlaying, music.IsPlaying, loop.IsPlaying), Is.EqualTo((true, false, true)));

        SceneLoader.LoadScene(SceneId.Round);
        game.Stage.Run(2);
        MixSamples();
        Assert.That((persistentMusic.IsPlaying, loop.IsPlaying), Is.EqualTo((true, false)));
        SoundManager.SetMusicEnabled(true);
        Assert.That(SoundManager.PlayMusic(Music, loop: true), Is.Null, "it is already playing");
    }

    [Test]
    public void TheMenuMusicStartsAfterTheVictoryTune()
    {
        List<string> log = [];
        void OnLogMessage(string text, string line, LogLevel level) => log.Add(line);
        var victoryTune = SoundManager.PlayResultTune("WinTheme")!;
        GameLogger.LogMessageReceived += OnLogMessage;
        SceneLoader.LoadScene(SceneId.Start);
        game.Stage.Run(2);
        GameLogger.LogMessageReceived -= OnLogMessage;
        Assert.That(log, Has.One.Contains($"Sound {Music}").And.Contains("after WinTheme"));

        Assert.That(SpinWait.SpinUntil(() => victoryTune.Clip.IsReady, TimeSpan.FromMinutes(1)));
        int tenths = 0;
        for (; victoryTune.IsPlaying && tenths < 200; tenths++) MixSamples();
        Assert.That(tenths, Is.InRange(60, 100));
    }

    [Test]
    public void APopupSilencesTheExperienceBarThatItInterrupts()
    {
        game.Stage.Run(1.2);
        BattlePassProfile.Profile.AddExp(50);
        game.Stage.Stage.Find<BpMainPanel>()!.PlayExpFlight(from: default, expValue: 50, startLevel: 1, startExp: 0);
        game.Stage.Run(2.5);
        var loop = SoundsMap.I.Sounds.Single(static sound => sound is { Loops: true, IsPlaying: true });
        OverlayPopupController.I.ShowPopup(OverlayPopupType.Quit);
        MixSamples();
        Assert.That(loop.IsPlaying, Is.False);
    }

    [TestCase(0, false, Description = "The player has reached the last level.")]
    [TestCase(1, true)]
    public void TheResultOfABattleSoundsLikeExperienceOnlyIfThereIsAny(int remainingLevels, bool hasSound)
    {
        ProfileManager.Profile.PlayerLevel = ConfigProvider.GetLevelExp().Count - remainingLevels;
        VersusScreen.SetEntry(1, VersusScreen.State.Lose);
        BotMatch.Prepare(botLevel: 1);
        BpProgressVersusScreen.Snapshot.CreateSnapshot();   // quest progress has the same sound
        BattleLedger.Begin();
        BattleLedger.Settle(isWon: false);
        UiController.ChangeScreen(VersusScreen.PageName);
        game.Stage.Run(3);
        Assert.That(SoundsMap.I.Sounds.Exists(static sound => sound.Clip.Name == "ExpIncrease"), Is.EqualTo(hasSound));
    }

    [Test]
    public void NothingPlaysWhileSoundIsOffAndTheSettingIsSaved()
    {
        int enabledCount = 0;
        void OnSoundsEnabled() => enabledCount++;
        SoundManager.SoundsEnabled += OnSoundsEnabled;
        var loop = SoundManager.PlaySound(Sound, loop: true)!;
        SoundManager.SetSoundEnabled(false);
        MixSamples();
        Assert.That((SoundManager.PlaySound(Sound), loop.IsPlaying, SaveProvider.IsSoundOn()), Is.EqualTo(((Voice?)null, false, false)));
        SoundManager.SetSoundEnabled(true);
        SoundManager.SoundsEnabled -= OnSoundsEnabled;
        Assert.That(enabledCount, Is.EqualTo(1));
    }

    private void MixSamples() => mixer.Mix(new float[9600]);
}
