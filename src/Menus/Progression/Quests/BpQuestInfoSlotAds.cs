using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Progression;

/// <summary>Card of a quest that the player completes by watching an advert.</summary>
internal sealed class BpQuestInfoSlotAds : BpQuestInfoSlot
{
    private readonly WatchRewardedVideoBlock video;
    private readonly Action<Vector3, int> onExperienceEarned;

    private BpQuestInfoSlotAds(Parts parts, WatchRewardedVideoBlock video, Action<Vector3, int> onExperienceEarned) : base(parts)
    {
        (this.video, this.onExperienceEarned) = (video, onExperienceEarned);
        video.Clicked += PlayAdvert;
    }

    /// <summary>Creates the card.</summary>
    /// <param name="make">Factory for the controls.</param>
    /// <param name="parent">Parent of the card.</param>
    /// <param name="onExperienceEarned">
    /// Called when the player earns experience. Receives the start position for the animation, in canvas world space, and the amount.
    /// </param>
    public static BpQuestInfoSlot Build(PageMaker make, RectTransform parent, Action<Vector3, int> onExperienceEarned)
    {
        var parts = BuildCard(make, parent);
        var video = WatchRewardedVideoBlock.Build(make, parts.BottomRow, isSilent: true);
        video.Object.Rect.Stretch();
        return parts.Card.Object.Add(new BpQuestInfoSlotAds(parts, video, onExperienceEarned));
    }

    protected override void OnDisabled() => video.OnHide();

    private void PlayAdvert() => video.OnClick(AdPlacement.Sponsor_quest, watched =>
    {
        if (!watched || Slot.isEmptySlot) return;
        int experience = SettingsProvider.GetQuestSettings().GetReward(Slot.questDifficulty);
        SoundManager.PlaySound("CoinsIncrease2");
        QuestManager.CompleteSponsorQuest(Slot.indexADSQuest);
        onExperienceEarned(Star.Position, experience);
    });
}
