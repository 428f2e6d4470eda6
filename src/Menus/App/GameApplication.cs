using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Sound;
using Kelthorn.Texts;
using Kelthorn.Tutorial;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>The complete game, ready to be run by a host such as the desktop program or a test.</summary>
public sealed class GameApplication : IApplication
{
    private readonly Mixer mixer = new();
    private readonly Task preloadTask = Preload();
    private readonly TaskCompletionSource soundRequested = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>
    /// Called once the profile has been loaded, before the main menu or the tutorial opens. Tests and the Gallery tool use it to set the
    /// player's progress.
    /// </summary>
    public Action? PlayerReady { get; init; }

    /// <summary>Seed for all random numbers, for repeatable runs. If null, the current time is used.</summary>
    public int? Seed { get; init; }

    /// <summary>Folder for caching generated sounds between runs. If null, every run generates them again.</summary>
    public string? SoundFolder { get; init; }

    /// <summary>Whether start-up has finished and the player can act, either in the main menu or in a tutorial duel.</summary>
    public bool IsFirstPageShown =>
        UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: false, IsPlaying: false }
        && (SceneLoader.CurrentScene == SceneId.Start || IsFirstLesson);

    private static bool IsFirstLesson =>
        TutorialManager.Exists && TutorialManager.I.CurrentStep is { Scene: SceneId.Round } && RoundUI.Exists && RoundUI.I.CurrentArcher is not null;

    /// <summary>Shows the loading page and loads the start-up scene, which initialises everything else.</summary>
    public void Start()
    {
        preloadTask.Wait();
        GameManager.PlayerReady = PlayerReady;
        GameManager.Seed = Seed;
        GameManager.ConnectGameFlow();
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        EventSystem.Current.IsNextStep = PaperControls.IsFreeNextStep;
        EventSystem.Current.CanUse = ButtonLock.CanPress;
        GameScenes.Register();

        var texts = new SceneObject(nameof(Localization)).Add<Localization>();
        texts.Object.MakePersistent();
        texts.LoadLanguage(Localization.LastLanguage);
        UIManager.Create();

        LoadingBar.Create(UITransitionEffect.Create().Splash);
        new SceneObject(nameof(StartupWatchdog)).Add<StartupWatchdog>();
        new SceneObject(nameof(SoundsMap)).Add(new SoundsMap(LoadSounds(), mixer));
        Stage.Current.Scenes.Load(nameof(SceneId.EntryPoint));
    }

    public Task Save() => UIManager.SaveProfile();

    public void Mix(Span<float> samples)
    {
        soundRequested.TrySetResult();
        mixer.Mix(samples);
    }

    /// <summary>
    /// Preloads fonts, data and code on background threads while the window opens, so that the first frame appears sooner.
    /// </summary>
    private static Task Preload()
    {
        static Task Draw(Action<Paper> part) => Task.Run(() => Paper.Render(PaperWorld.Camp, part, 1, 1).Dispose());

        _ = Task.Run(static () => SettingsProvider.GetGPSettings(GamepadType.Android));     // the first frame reads the back button from these settings
        _ = SavedProfile.WarmUp();                                                       // the slowest part of start-up

        return Task.WhenAll(
            Task.Run(static () => MoveBook.Game),
            Draw(p => { Letters.RegisterTypefaces(); Logo.Draw(p, 0, 0, 100); }),
            Draw(p => Wispling.Aiming(30, Team.You).Draw(p, default)),
            Draw(p => { Camp.DrawRoundOpening(p, 1, new(500, 500), 300, 300, 1); p.Grain(); }));
    }

    /// <summary>Waits until the audio device requests the first samples, then loads the sounds on a background thread.</summary>
    private async Task<SoundBank> LoadSounds()
    {
        await soundRequested.Task.ConfigureAwait(false);
        return new(
            Path.Combine(AppContext.BaseDirectory, "content", "Sounds"),
            static problem => GameLogger.LogWarning(problem, LogChannel.Debug),
            SoundFolder);
    }
}
