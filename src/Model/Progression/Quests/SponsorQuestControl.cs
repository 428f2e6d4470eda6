using Kelthorn.App;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Manages the quests that the player completes by watching adverts. They are replaced every day.</summary>
public sealed class SponsorQuestControl() : QuestSectionControl(QuestSectionType.Sponsor)
{
    public override List<QuestSlotData> Slots => Profile.SponsorQuestsSlots;

    protected override (DateTime Last, int Seconds) ResetSchedule
    {
        get => (Profile.LastResetSponsorQuests, Profile.SponsorQuestResetTime);
        set => (Profile.LastResetSponsorQuests, Profile.SponsorQuestResetTime) = value;
    }

    /// <summary>Completes a quest after the player has watched its advert.</summary>
    /// <param name="index"><see cref="QuestSlotData.indexADSQuest"/> of the slot that contains the quest.</param>
    public void CompleteAdsQuest(int index)
    {
        Slots.Find(slot => slot.indexADSQuest == index)?.CompleteQuest();
        DropEmptySlotsAtSeasonEnd(TimeManager.Now);
    }

    protected override void Refill(DateTime lastReset, DateTime now)
    {
        MatchSlots();
        for (int i = 0; i < Slots.Count; i++)
        {
            Slots[i].SetQuest(SettingsProvider.GetQuestSettings().GetQuestByType(QuestType.WatchAds));
            Slots[i].indexADSQuest = i;
        }
    }
}
