using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Battle;

/// <summary>What each kind of quest counts in a duel. It listens to the archers of one round, and ends with them.</summary>
public static class QuestListeners
{
    extension(QuestManager)
    {
        /// <summary>The round begins. Duels with a friend and training don't count.</summary>
        public static void StartCheckQuestProgress(ArcherBody player, ArcherBody opponent)
        {
            if (!ProfileManager.IsTutorialCompleted || RoundController.I.IsPracticeMode || RoundController.I.IsDummyBattle || !BattlePassManager.IsSeasonActive) return;
            // What is reported of a kind counts for all quests of that kind.
            foreach (var slot in QuestManager.GetAllActiveQuest().Where(QuestManager.IsSlotEligible).DistinctBy(static slot => slot.questStorageData!.Type))
                slot.questStorageData!.StartCheckProgress(player, opponent);
        }
    }

    extension(QuestStorageData quest)
    {
        public void StartCheckProgress(ArcherBody self, ArcherBody target)
        {
            switch (quest)
            {
                case HeadshotsQuest: target.Headshot += () => Report(quest, 1); break;
                case AnyDamageQuest: target.HitReceived += (amount, _) => Report(quest, amount); break;
                case ArrowDamageQuest damage: target.AddKindDamageHandler(damage.Arrow, amount => Report(quest, amount)); break;
                case ArrowShotQuest shot: self.AddKindShotHandler(shot.Arrow, () => Report(quest, 1)); break;
            }
        }
    }

    private static void Report(QuestStorageData quest, float amount) => QuestManager.ReportQuestProgress(quest.Type, (int)amount);
}
