using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Texts;
using Kelthorn.Tutorial;

namespace Kelthorn.Gallery.Scenes;

/// <summary>The tutorial's lessons, as somebody sees them who hesitates.</summary>
internal static class LessonScenes
{
    /// <summary>Until the first page has come, and the hand.</summary>
    private const double UntilHand = 7;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        .. In("lesson-doll-magnifier", TutorialStepId.step_1_doll_fight, play: DollFight.Hesitate),
        .. In("lesson-doll-field", TutorialStepId.step_1_doll_fight, play: DollFight.LookOver),
        .. In("lesson-doll-aim", TutorialStepId.step_1_doll_fight, play: DollFight.ComeBack),
        .. In("lesson-doll-pad", TutorialStepId.step_1_doll_fight, play: DollFight.TakeUpPad),
        .. In("lesson-doll-gold", TutorialStepId.step_1_doll_fight, play: DollFight.Draw),
        .. In("lesson-doll-quiver", TutorialStepId.step_1_doll_fight, play: DollFight.Shoot),
        .. In("lesson-doll-arrows", TutorialStepId.step_1_doll_fight, play: DollFight.OpenArrows),
        .. In("lesson-doll-wind", TutorialStepId.step_1_doll_fight, play: DollFight.DrawInWind),
        .. In("lesson-doll-leave", TutorialStepId.step_1_doll_fight, play: DollFight.Leave),
        .. In("lesson-name", TutorialStepId.step_4_show_name_input_popup),
    ];

    /// <summary>In the languages with the longest words and the most letters. Look at them in 1280 x 720, 2560 x 1080 and 1600 x 1200, too.</summary>
    /// <param name="ready">What the player has by then.</param>
    /// <param name="play">What he does to come to the lesson.</param>
    private static IEnumerable<Entry> In(string name, TutorialStepId step, Action? ready = null, Action<HeadlessStage>? play = null) =>
        new[] { (LangType.En, ""), (LangType.De, "-german"), (LangType.Ru, "-russian"), (LangType.Ja, "-japanese") }
            .Select(language => new Entry(name + language.Item2, () => Start(step, language.Item1, ready), UntilHand, play));

    private static void Start(TutorialStepId step, LangType language, Action? ready) => new GameApplication
    {
        PlayerReady = () =>
        {
            ready?.Invoke();
            ProfileManager.SetTutorialStep((int)step);
            ProfileManager.Profile.Lang = MenuScenes.Language ?? language;
            Localization.I.SetLanguage(ProfileManager.Profile.Lang);
        },
    }.Start();
}
