using System.Numerics;
using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Ui;

namespace Kelthorn.Progression;

/// <summary>A quest that is done by watching an advert.</summary>
internal sealed class BpQuestInfoSlotAds : BpQuestInfoSlot
{
    private readonly WatchRewardedVideoBlock video;
    private readonly Action<Vector3, int> won;

    private BpQuestInfoSlotAds(Parts parts, WatchRewardedVideoBlock video, Action<Vector3, int> won) : base(parts)
    {
        (this.video, this.won) = (video, won);
        video.Clicked += Watch;
    }

    /// <param name="won">Hears where the experience comes from, and how much it is.</param>
    public static BpQuestInfoSlot Build(PageMaker make, RectTransform parent, Action<Vector3, int> won)
    {
        var parts = Lay(make, parent);
        var video = WatchRewardedVideoBlock.Build(make, parts.Foot, isSilent: true);
        video.Object.Rect.Stretch();
        return parts.Card.Object.Add(new BpQuestInfoSlotAds(parts, video, won));
    }

    protected override void OnDisabled() => video.OnHide();

    private void Watch() => video.OnClick(AdPlacement.Sponsor_quest, watched =>
    {
        if (!watched || Slot.isEmptySlot) return;
        int experience = SettingsProvider.GetQuestSettings().GetReward(Slot.questDifficulty);
        SoundManager.PlaySound("CoinsIncrease2");
        QuestManager.CompleteSponsorQuest(Slot.indexADSQuest);
        won(Star.Position, experience);
    });
}
