using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;

namespace Kelthorn.Tests;

public class QuestTest
{
    /// <summary>Time at which each test starts, a Monday at noon.</summary>
    private static readonly DateTime start = new(2027, 2, 1, 12, 0, 0);

    private StartedGame game = null!;
    private TrustedClock clock = null!;

    private static QuestSettings Settings => SettingsProvider.GetQuestSettings();

    private static QuestsProfile Quests => ProfileManager.Profile.QuestsProfile;

    private static BpSeasonProfile Season => BattlePassManager.CurrentSeasonProfile!;

    private static QuestType[] Active => [.. QuestManager.GetAllActiveQuest().Select(static slot => slot.questStorageData!.Type)];

    [SetUp]
    public void Start()
    {
        game = new();
        foreach (var kind in Enum.GetValues<ArrowheadType>()) ProfileManager.Profile.ArrowLevels[kind] = 1;
        clock = new(game, start);
        Assert.That((Quests.DailyQuestsSlots.Count, Quests.SeasonQuestsSlots.Count, Active.Distinct().Count()), Is.EqualTo((4, 3, 7)));
    }

    [TearDown]
    public void End()
    {
        clock.Dispose();
        game.Dispose();
    }

    [TestCase(QuestSectionType.Daily, 1)]
    [TestCase(QuestSectionType.Season, 3)]
    public void AFinishedQuestPaysOnceAndAnotherComesWithTheNextReset(QuestSectionType section, int days)
    {
        var slots = QuestManager.GetSlots(section);
        var (done, kept) = (slots[0].questStorageData!, slots[1].questStorageData!);
        var (count, reward) = (slots.Count, Settings.GetReward(slots[0].questDifficulty));
        int before = Season.Experience, goal = done.Current!.ProgressBar;

        QuestManager.ReportQuestProgress(done.Type, goal - 1);
        Assert.That((Season.Experience, slots[0].currentProgress), Is.EqualTo((before, goal - 1)));

        QuestManager.ReportQuestProgress(done.Type, 1000);
        QuestManager.ReportQuestProgress(done.Type, 1000);
        Assert.That((Season.Experience, slots.Count, slots.Count(static slot => slot.isEmptySlot)), Is.EqualTo((before + reward, count, 1)));

        clock.MoveTo(start.Date.AddDays(days).AddMinutes(-1));
        Assert.That(slots.Count(static slot => slot.isEmptySlot), Is.EqualTo(1));
        clock.MoveTo(start.Date.AddDays(days).AddMinutes(1));
        Assert.That(
            (slots.Count, slots.Exists(static slot => slot.isEmptySlot), slots.Exists(slot => slot.questStorageData == kept)),
            Is.EqualTo((count, false, true)));
    }

    /// <summary>The quest asks for the damage of 4.2 hits, rounded up to a multiple of 10.</summary>
    [Test]
    public void DamageIsAskedForByTheStrengthOfTheArrowOnTheDayOfTheQuest()
    {
        var slot = new QuestSlotData { questDifficulty = QuestDifficulty.Hard };
        var quest = Settings.GetQuestByType(QuestType.FireDamage);
        quest.Difficulties[(int)QuestDifficulty.Hard].ProgressBarMultiplier = 4.2f;
        slot.Put(quest);
        var arrow = ConfigProvider.GetCloudArrowConfig().GetArrowType(ArrowheadType.Fire)!.GetLevel(1)!.ArrowheadParams!;
        float hit = ConfigProvider.GetBowParams(1).Damage + arrow.ArrowDamage;
        Assert.That(quest.Current!.ProgressBar, Is.GreaterThanOrEqualTo(hit * 4.2f).And.LessThan(hit * 4.2f + 10));
        Assert.That(quest.Current.ProgressBar % 10, Is.Zero);
        Assert.That(
            Settings.GetQuestByType(QuestType.FireDamage).Difficulties[(int)QuestDifficulty.Hard].ProgressBarMultiplier,
            Is.Not.EqualTo(4.2f), "changing a quest doesn't change the settings");
    }

    [TestCase(true, true)]
    [TestCase(false, true)]
    [TestCase(true, false)]
    public void AnotherQuestIsPaidOnlyIfThereIsOne(bool isStillThere, bool hasOther)
    {
        ProfileManager.Profile.ResourcesValue[ResourceType.Gems] = 100;
        var slot = Quests.DailyQuestsSlots[0];
        var old = slot.questStorageData!;
        if (!isStillThere) slot.Put(QuestManager.TakeNextAvailableQuest()!);

        if (!hasOther)
        {
            Quests.ListAvailableQuests.Clear();
            foreach (var kind in Enum.GetValues<ArrowheadType>()) ProfileManager.Profile.ArrowLevels[kind] = 0;
            // Without arrows, only some types of quest are available. Put all of them into slots, so that none is left as a replacement.
            var withoutArrow = QuestStorageData.Convert(Settings.Quests).Where(static quest => quest.CheckAvailability());
            QuestType[] always = [.. withoutArrow.Select(static quest => quest.Type)];
            var free = Quests.SeasonQuestsSlots.Where(season => !always.Contains(season.questStorageData!.Type)).ToArray();
            foreach (var (type, place) in always.Except(Active).Zip(free)) place.Put(Settings.GetQuestByType(type));
        }

        var (before, price) = (slot.questStorageData, Quests.CurQuestReplaceCost);
        bool isReplaced = isStillThere && hasOther;

        Assert.That(QuestManager.ReplaceQuestForGems(QuestSectionType.Daily, old.Type), Is.EqualTo(isReplaced));
        Assert.That((slot.questStorageData != before, ProfileManager.GetResource(ResourceType.Gems), Quests.CurQuestReplaceCost),
            Is.EqualTo((isReplaced, isReplaced ? 100 - price : 100, isReplaced ? (int)(price * Settings.ReplaceCostMultiplier) : price)));
        Assert.That(Active, Is.Unique);

        clock.MoveTo(start.AddMinutes(Settings.ResetTimer + 1));
        Assert.That(Quests.CurQuestReplaceCost, Is.EqualTo(Settings.BaseReplaceCost));
    }

    [TestCase(20)]
    [TestCase(400)]
    public void AClockThatWasAheadHoldsNoQuestBack(int days)
    {
        clock.MoveTo(start.AddDays(days));
        clock.MoveTo(start);
        var slots = Quests.DailyQuestsSlots;
        foreach (var slot in slots) slot.CompleteQuest();
        clock.MoveTo(start.Date.AddDays(1).AddMinutes(1));
        Assert.That(slots.Count(static slot => !slot.isEmptySlot), Is.EqualTo(4));
    }

    [Test]
    public void WhoBeginsOnTheLastDayOfASeasonHasQuestsAndNobodyWaitsForMore()
    {
        clock.MoveTo(new DateTime(2027, 2, 27, 12, 0, 0));
        clock.MoveTo(new DateTime(2027, 2, 28, 12, 0, 0));
        Quests.SetDefaultData();
        game.Stage.Run(1.1);
        Assert.That(Active, Has.Length.EqualTo(7));

        foreach (var type in Active) QuestManager.ReportQuestProgress(type, 100000);
        Assert.That((Quests.DailyQuestsSlots.Count, Quests.SeasonQuestsSlots.Count), Is.EqualTo((0, 0)));
        clock.MoveTo(new DateTime(2027, 3, 1, 0, 1, 0));
        Assert.That(Active, Has.Length.EqualTo(7));
    }

    [Test]
    public void WhatTheSettingsDontAllowAnyMoreIsFinishedForThePlayer()
    {
        int before = Season.Experience;
        Quests.SeasonQuestsSlots.Add(new() { questDifficulty = QuestDifficulty.Easy, isFreeSlot = true });
        Quests.SeasonQuestsSlots[^1].Put(QuestManager.TakeNextAvailableQuest()!);
        game.Stage.Run(1.1);
        Assert.That((Quests.SeasonQuestsSlots.Count, Season.Experience), Is.EqualTo((3, before + Settings.GetReward(QuestDifficulty.Easy))));
    }
}
