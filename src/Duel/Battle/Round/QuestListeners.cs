using Kelthorn.Profile;
using Kelthorn.Progression;

namespace Kelthorn.Battle;

/// <summary>Tracks the player's quest progress during a duel.</summary>
public static class QuestListeners
{
    extension(QuestManager)
    {
        /// <summary>
        /// Starts tracking progress for all active quests. Does nothing in battles that don't count, such as training and duels with
        /// friends.
        /// </summary>
        public static void StartCheckQuestProgress(ArcherBody player, ArcherBody opponent)
        {
            if (!ProfileManager.IsTutorialCompleted || RoundController.I.IsPracticeMode || RoundController.I.IsDummyBattle)
                return;
            if (!BattlePassManager.IsSeasonActive) return;

            // Reported progress counts for all quests of the same type, so tracking one of them is enough.
            foreach (var slot in QuestManager.GetAllActiveQuest().Where(QuestManager.IsSlotEligible).DistinctBy(static slot => slot.questStorageData!.Type))
                slot.questStorageData!.StartCheckProgress(player, opponent);
        }
    }

    extension(QuestStorageData quest)
    {
        /// <summary>Subscribes to the archer events that advance this type of quest.</summary>
        public void StartCheckProgress(ArcherBody player, ArcherBody opponent)
        {
            switch (quest)
            {
                case HeadshotsQuest: opponent.Headshot += () => Report(quest, 1); break;
                case AnyDamageQuest: opponent.HitReceived += (amount, _) => Report(quest, amount); break;
                case ArrowDamageQuest damage: opponent.AddKindDamageHandler(damage.Arrow, amount => Report(quest, amount)); break;
                case ArrowShotQuest shot: player.AddKindShotHandler(shot.Arrow, () => Report(quest, 1)); break;
            }
        }
    }

    private static void Report(QuestStorageData quest, float amount) => QuestManager.ReportQuestProgress(quest.Type, (int)amount);
}
