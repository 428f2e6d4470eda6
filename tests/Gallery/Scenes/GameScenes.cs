using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the loading screen, page transitions, and popups that can open anywhere.</summary>
internal static class GameScenes
{
    private const double SecondsToHomePage = 4;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        new("loading", Start, seconds: 0.3),
        .. new[]
        {
            OverlayPopupType.Quit, OverlayPopupType.Error, OverlayPopupType.NoInternet, OverlayPopupType.PauseRound, OverlayPopupType.PlayedElsewhere,
        }.Select(ShowPopup),
        new("page-change", Start, SecondsToHomePage, play: stage => PlayFor(stage, () => UITransitionEffect.I.PlayTransition(null), 0.15)),
        new("scene-change", Start, SecondsToHomePage, play: stage => PlayFor(stage, () => UITransitionEffect.I.Show(withLoading: true), 1)),
        new("scene-change-splash", Start, SecondsToHomePage, play: stage => PlayFor(stage, ShowSplash, 1)),
    ];

    private static Entry ShowPopup(OverlayPopupType type)
    {
        string name = $"popup-{type.ToString().ToLowerInvariant()}";
        return new(name, Start, SecondsToHomePage, play: stage => PlayFor(stage, () => OverlayPopupController.I.ShowPopup(type), 0.6));
    }

    private static void Start() => MenuScenes.Start();

    private static void ShowSplash()
    {
        UITransitionEffect.I.PickSplashImage();
        UITransitionEffect.I.ShowSplash(withLoading: true);
    }

    private static void PlayFor(HeadlessStage stage, Action begin, double seconds)
    {
        begin();
        stage.Run(seconds);
    }
}
