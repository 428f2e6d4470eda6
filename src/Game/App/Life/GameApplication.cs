using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Sound;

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
        GameScenes.Register();
        new SceneObject(nameof(Localization)).Add(new Localization()).Object.Keep();
        UITransitionEffect.Create();
        Stage.Current.Scenes.Load(nameof(SceneId.EntryPoint));
    }

    public Task Save()
    {
        SaveProvider.SaveNow();
        return Task.CompletedTask;
    }

    public void Mix(Span<float> samples) => mixer.Mix(samples);
}
