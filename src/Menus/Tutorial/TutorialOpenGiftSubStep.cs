using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Services;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Points at the gift that the player received for their first victory.</summary>
internal sealed class TutorialOpenGiftSubStep : TutorialSubStep
{
    public override TutorialSubStepId Id => TutorialSubStepId.sub_11_begin;

    public override bool IsNow => base.IsNow && ProfileManager.Profile.GiftParams.Any(static gift => gift.Name == ProfileManager.TutorGift);

    /// <summary>Whether the player has opened the gift for their first victory, either on the home page or on the result page.</summary>
    internal static bool HasOpened =>
        ProfileManager.Profile is { NumOfWonBattle: > 0 } profile
        && profile.GiftParams.All(static gift => gift.Name != ProfileManager.TutorGift)
        && profile.NewGifts.All(static gift => gift.Name != ProfileManager.TutorGift);

    protected internal override string Page => BottomMainUI.PageName;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Point(static () => UiController.GetPanel<BottomMainUI>(BottomMainUI.PageName)?.FirstGift?.Object.Rect);
        guide.Lock(BottomMainUI.PageName, TopMainUI.PageName);
        guide.Report(AnalyticsEventType.TutorialGiftStart);
    }
}
