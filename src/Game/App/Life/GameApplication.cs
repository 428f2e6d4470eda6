/*
 * Builds the game's global objects and loads the entry scene, then serves the host's calls to save
 * and mix sound. Start registers the scenes before it loads one by name. The mixer it gives to
 * SoundsMap is the one that Mix reads from.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Sound;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>The game as the program that runs it sees it.</summary>
public sealed class GameApplication : IApplication
{
    private readonly Mixer mixer = new();

    public bool IsFirstPageShown =>
        SceneLoader.CurrentScene == SceneId.Start && UITransitionEffect.Exists && UITransitionEffect.I is { IsShown: false, IsPlaying: false };

    /// <summary>The first picture shows the loading page; then the start-up scene begins its work.</summary>
    public void Start()
    {
        Letters.Open();
        EventSystem.Current.FocusMark = PaperControls.DrawFocus;
        GameScenes.Register();
        new SceneObject(nameof(Localization)).Add(new Localization()).Object.Keep();
        LoadingBar.Create(UITransitionEffect.Create().Splash);
        // Needs no Keep here, unlike Localization: SoundsMap keeps its own object in Construct.
        new SceneObject(nameof(SoundsMap)).Add(new SoundsMap(LoadSounds, mixer));
        Stage.Current.Scenes.Load(nameof(SceneId.EntryPoint));
    }

    /// <summary>
    /// Saving runs on the caller's thread, so an exception from SaveNow is thrown directly, not
    /// through the task.
    /// </summary>
    public Task Save()
    {
        SaveProvider.SaveNow();
        return Task.CompletedTask;
    }

    public void Mix(Span<float> samples) => mixer.Mix(samples);

    private static SoundBank LoadSounds() =>
        new(Path.Combine(AppContext.BaseDirectory, "content", "Sounds"), static problem => GameLogger.LogWarning(problem, LogChannel.Debug));
}
