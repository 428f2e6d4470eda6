using Kelthorn.App;
using Kelthorn.Content;

namespace Kelthorn.Progression;

/// <summary>Adverts to watch, new ones each day.</summary>
public sealed class SponsorQuestControl() : QuestSectionControl(QuestSectionType.Sponsor)
{
    public override List<QuestSlotData> Slots => Profile.SponsorQuestsSlots;

    protected override (DateTime Last, int Seconds) Reset
    {
        get => (Profile.LastResetSponsorQuests, Profile.SponsorQuestResetTime);
        set => (Profile.LastResetSponsorQuests, Profile.SponsorQuestResetTime) = value;
    }

    /// <summary>The advert was watched to its end.</summary>
    /// <param name="index">Its <see cref="QuestSlotData.indexADSQuest"/>.</param>
    public void CompleteAdsQuest(int index)
    {
        Slots.Find(slot => slot.indexADSQuest == index)?.CompleteQuest();
        DropEmptySlotsAtSeasonEnd(TimeManager.Now);
    }

    protected override void Refill(DateTime last, DateTime now)
    {
        MatchSlots();
        for (int i = 0; i < Slots.Count; i++)
        {
            Slots[i].Put(SettingsProvider.GetQuestSettings().GetQuestByType(QuestType.WatchAds));
            Slots[i].indexADSQuest = i;
        }
    }
}
