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

/// <summary>The game as the program that runs it sees it.</summary>
public sealed class GameApplication : IApplication
{
    private readonly Mixer mixer = new();
    private readonly Task readied = Ready();
    private readonly TaskCompletionSource isHeard = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Says who plays, once the saved record was read and before anything of the game is seen: for trials and pictures, which need somebody who has come some way.</summary>
    public Action? PlayerReady { get; init; }

    /// <summary>Begins all chance, so that a trial can be repeated; without it the clock does.</summary>
    public int? Seed { get; init; }

    /// <summary>Where finished sounds are kept from run to run, for all players of this machine; without it each run makes them anew.</summary>
    public string? SoundFolder { get; init; }

    /// <summary>For a new player that is his first turn.</summary>
    public bool IsFirstPageShown =>
        UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: false, IsPlaying: false } && (SceneLoader.CurrentScene == SceneId.Start || IsFirstLesson);

    private static bool IsFirstLesson => TutorialManager.Exists && TutorialManager.I.CurrentStep is { Scene: SceneId.Round } && RoundUI.Exists && RoundUI.I.CurrentArcher is not null;

    /// <summary>The first picture shows the loading page; then the start-up scene begins its work.</summary>
    public void Start()
    {
        readied.Wait();
        (GameManager.PlayerReady, GameManager.Seed) = (PlayerReady, Seed);
        GameManager.AnswerLowerStoreys();
        (EventSystem.Current.FocusMark, EventSystem.Current.IsNextStep, EventSystem.Current.IsOpen) = (PaperControls.DrawFocus, PaperControls.IsFreeStep, ButtonLock.IsOpen);
        GameScenes.Register();
        var texts = new SceneObject(nameof(Localization)).Add<Localization>();
        texts.Object.Keep();
        texts.LoadLanguage(Localization.LastLanguage);
        UIManager.Create();
        LoadingBar.Create(UITransitionEffect.Create().Splash);
        new SceneObject(nameof(StartWatch)).Add<StartWatch>();
        new SceneObject(nameof(SoundsMap)).Add(new SoundsMap(LoadSounds(), mixer));
        Stage.Current.Scenes.Load(nameof(SceneId.EntryPoint));
    }

    public Task Save() => UIManager.SaveProfile();

    public void Mix(Span<float> samples)
    {
        isHeard.TrySetResult();
        mixer.Mix(samples);
    }

    /// <summary>While the window opens, other threads have a first go at what the first picture shows: typefaces, tables and code are then at hand.</summary>
    private static Task Ready()
    {
        static Task Draw(Action<Paper> part) => Task.Run(() => Paper.Keep(PaperWorld.Camp, part, 1, 1).Dispose());
        _ = Task.Run(static () => SettingsProvider.GetGPSettings(GamepadType.Android));     // the first frame asks it for the key that means back
        _ = SavedProfile.Prepare();     // what start-up waits for longest
        return Task.WhenAll(
            Task.Run(static () => MoveBook.Game),
            Draw(p => { Letters.Open(); Logo.Draw(p, 0, 0, 100); }),
            Draw(p => Wispling.Aiming(30, Team.You).Draw(p, default)),
            Draw(p => { Camp.Round(p, 1, new(500, 500), 300, 300, 1); p.Grain(); }));
    }

    /// <summary>Reads the sounds on another thread, once there is somebody to hear them.</summary>
    private async Task<SoundBank> LoadSounds()
    {
        await isHeard.Task.ConfigureAwait(false);
        return new(Path.Combine(AppContext.BaseDirectory, "content", "Sounds"), static problem => GameLogger.LogWarning(problem, LogChannel.Debug), SoundFolder);
    }
}
