using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Battle;

/// <summary>Counts the progress of the player's quests during a duel.</summary>
public static class QuestListeners
{
    extension(QuestManager)
    {
        /// <summary>Begins to count the progress of all active quests. Does nothing in a training battle or a duel with a friend.</summary>
        public static void StartCheckQuestProgress(ArcherBody player, ArcherBody opponent)
        {
            if (!ProfileManager.IsTutorialCompleted || RoundController.I.IsPracticeMode || RoundController.I.IsDummyBattle) return;
            if (!BattlePassManager.IsSeasonActive) return;

            // Progress is reported to all quests of a type at once, so one quest of each type is enough.
            foreach (var slot in QuestManager.GetAllActiveQuest().Where(QuestManager.IsSlotEligible).DistinctBy(static slot => slot.questStorageData!.Type))
                slot.questStorageData!.StartCheckProgress(player, opponent);
        }
    }

    extension(QuestStorageData quest)
    {
        /// <summary>Listens to the events of both archers that advance this type of quest.</summary>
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
