using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the quiver on the arena page, which opens the quiver page.</summary>
internal sealed class TutorialQuiverButtonSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_7_begin;

    protected internal override string Page => TournamentScreenUI.PageName;

    private static TournamentScreenUI Arenas => UiController.GetPanel<TournamentScreenUI>(TournamentScreenUI.PageName)!;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(static () => Arenas.QuiverButton, "quiver_tooltip");
        guide.Lock(TopMainUI.PageName);
        guide.Listen(static () => Arenas.DisableInteraction(), static () => Arenas.EnableInteraction());
        guide.Report(AnalyticsEventType.TutorialQuiverStart);
    }
}
