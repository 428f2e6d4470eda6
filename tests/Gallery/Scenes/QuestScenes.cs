using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Tests;
using Kelthorn.Texts;
using Tamsel.UI;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the quests on the battle pass page, and of quest progress after a battle.</summary>
internal static class QuestScenes
{
    private const double SecondsToHomePage = 4, SecondsToOpen = 0.8;

    /// <summary>Sample quests for the daily slots, each with its progress from 0 to 1.</summary>
    private static readonly (QuestType Type, float Progress)[] daily =
        [(QuestType.Headshots, 0.7f), (QuestType.FireDamage, 0.4f), (QuestType.ClusterShot, 0), (QuestType.IceShot, 0.2f)];

    /// <summary>Sample quests for the season slots, each with its progress from 0 to 1.</summary>
    private static readonly (QuestType Type, float Progress)[] season =
        [(QuestType.AnyDamage, 0.8f), (QuestType.BombDamage, 0.3f), (QuestType.ShardDamage, 0)];

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Show("pass-quests"),
        Show("pass-quests-german", LangType.De),
        Show("pass-quests-russian", LangType.Ru),
        Show("pass-quests-japanese", LangType.Ja),
        Show("pass-quests-sponsors", setUp: static () => FakeAdService.EnableAdverts()),
        Show(
            "pass-quests-owner",
            setUp: static () => BattlePassProfile.Profile.PurchaseBattlePass(BattlePassManager.CurrentSeasonProfile!, isPremium: false)),
        Show("pass-quests-some", setUp: static () =>
        {
            QuestManager.GetSlots(QuestSectionType.Daily)[0].CompleteQuest();
            QuestManager.GetSlots(QuestSectionType.Season).Clear();
        }),
        Show("pass-quests-none", setUp: static () =>
        {
            foreach (var section in Enum.GetValues<QuestSectionType>()) QuestManager.GetSlots(section).Clear();
        }),
        Show("pass-quests-keys", play: static stage =>
        {
            foreach (var key in new[] { KeyCode.Down, KeyCode.Down, KeyCode.Right }) Press(stage, key);
        }),
        Show("quest-replaced", play: static stage =>
        {
            foreach (var key in new[] { KeyCode.Down, KeyCode.Down, KeyCode.Enter, KeyCode.Enter }) Press(stage, key);
        }),
        Show("quest-replace", play: ClickReplace),
        Show("quest-replace-russian", LangType.Ru, play: ClickReplace),
        Show("quest-replace-none", setUp: static () =>
        {
            foreach (var arrow in Enum.GetValues<ArrowheadType>()) ProfileManager.Profile.ArrowLevels[arrow] = 0;
            ProfileManager.Profile.QuestsProfile.ListAvailableQuests.Clear();
        }, play: ClickReplace),
        ShowVictory("won-quests", 5),
        ShowVictory("won-quests-german", 5, LangType.De),
        ShowVictory("won-quests-russian", 5, LangType.Ru),
        ShowVictory("won-quests-japanese", 5, LangType.Ja),
        ShowVictory("won-quests-coming", 4.2),
        ShowVictory("won-quests-few", 5, questCount: 2),
        ShowVictory("won-quests-advert", 6, hasAdverts: true),
    ];

    /// <summary>Fills the quest slots with partly completed sample quests, and unlocks the arrow types needed for them.</summary>
    private static void FillSlots()
    {
        var profile = ProfileManager.Profile;
        foreach (var arrow in new[] { ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Cluster, ArrowheadType.Bomb, ArrowheadType.Shard })
            profile.ArrowLevels[arrow] = 3;
        Fill(QuestSectionType.Daily, daily);
        Fill(QuestSectionType.Season, season);

        static void Fill(QuestSectionType section, (QuestType Type, float Progress)[] quests)
        {
            foreach (var (slot, (type, progress)) in QuestManager.GetSlots(section).Zip(quests))
            {
                slot.SetQuest(SettingsProvider.GetQuestSettings().GetQuestByType(type));
                slot.currentProgress = (int)(slot.questStorageData!.Current!.ProgressBar * progress);
            }
        }
    }

    private static Entry Show(string name, LangType language = LangType.En, Action? setUp = null, Action<HeadlessStage>? play = null) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            FixedDate.Set(stage, new(2027, 1, 19, 12, 0, 0));
            FillSlots();
            setUp?.Invoke();
            OpenPage(stage);
            play?.Invoke(stage);
        });

    private static void OpenPage(HeadlessStage stage)
    {
        UiController.ChangeScreen(BattlePassScreen.PageName);
        stage.Run(SecondsToOpen);
        MenuScenes.Click(stage, static button => button.Object.IsActive && button.Object.Path.EndsWith("Tabs/Inside/1", StringComparison.Ordinal));
        stage.Run(SecondsToOpen);
    }

    private static void Press(HeadlessStage stage, KeyCode key) => stage.Press(key, 0.5);

    /// <summary>Clicks the first replace button in the quest list.</summary>
    private static void ClickReplace(HeadlessStage stage) => MenuScenes.Click(stage, static button => button.Object.Name == $"{Icon.Swap}");

    /// <summary>Creates a gallery entry that shows the result page after a victory, with progress in some quests.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="seconds">Time between opening the page and taking the screenshot, in seconds.</param>
    /// <param name="language">Language of the texts.</param>
    /// <param name="questCount">Maximum number of quests that make progress.</param>
    /// <param name="hasAdverts">Whether adverts are available.</param>
    private static Entry ShowVictory(string name, double seconds, LangType language = LangType.En, int questCount = 7, bool hasAdverts = false) =>
        new(name, () => MenuScenes.Start(language), SecondsToHomePage, stage =>
        {
            if (hasAdverts) FakeAdService.EnableAdverts();
            FillSlots();

            BpProgressVersusScreen.Snapshot.CreateSnapshot();
            QuestType[] all = [.. QuestManager.GetAllActiveQuest().Select(static slot => slot.questStorageData!.Type)];
            foreach (var quest in all.Take(questCount)) QuestManager.ReportQuestProgress(quest, 4);

            VersusScenes.EndBattle(isWon: true);
            UiController.ChangeScreen(VersusScreen.PageName);
            stage.Run(seconds);
        });
}
