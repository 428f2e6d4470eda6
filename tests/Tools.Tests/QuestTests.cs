using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Tools.Duels;

namespace Kelthorn.Tools.Tests;

/// <summary>Uses simulated duels to test that players can make progress in every arrow quest.</summary>
public class QuestTests
{
    private const int ArrowCount = 9, MaxDuels = 5;

    private static readonly QuestType[] questsForAllArrows = [QuestType.Headshots, QuestType.AnyDamage];

    private static IEnumerable<ArrowheadType> ArrowTypes =>
        Enum.GetValues<ArrowheadType>().Where(static arrowType => Enum.TryParse<QuestType>($"{arrowType}Damage", out _));

    [TestCaseSource(nameof(ArrowTypes))]
    public void DuelsAdvanceTheQuestsOfTheirArrows(ArrowheadType arrowType)
    {
        QuestType damage = Enum.Parse<QuestType>($"{arrowType}Damage"), shot = Enum.Parse<QuestType>($"{arrowType}Shot");
        var missing = new HashSet<QuestType>([.. questsForAllArrows, damage, shot]);
        for (int seed = 0; seed < MaxDuels && missing.Count > 0; seed++) missing.ExceptWith(PlayDuel(seed, arrowType, [.. missing]));
        Assert.That(missing, Is.Empty);
    }

    /// <summary>Simulates a duel with the given arrow type. Returns the quests in which the player has made progress.</summary>
    private static IEnumerable<QuestType> PlayDuel(int seed, ArrowheadType arrowType, QuestType[] quests)
    {
        QuestSlotData[] slots = [.. quests.Select(static _ => new QuestSlotData { isFreeSlot = true, questDifficulty = QuestDifficulty.Hard })];
        Duelist player = new(BotLevel: null, AimingError: 2.5f), opponent = new(BotLevel: null, AimingError: 7);
        if (arrowType != ArrowheadType.Empty) player = player with { Arrows = [new(arrowType, 1, ArrowCount)] };

        var duel = BattleSimulator.Fight(seed, _ => new(player, opponent, Side.Left, new(World.Swamp, 22, "Prefabs/Obstacles/Open")), _ =>
        {
            var profile = ProfileManager.Profile;
            (profile.IsTutorCompleted, profile.ArrowLevels[arrowType]) = (true, 1);
            BattlePassManager.ActivateNewSeason();
            for (int i = 0; i < quests.Length; i++) slots[i].SetQuest(SettingsProvider.GetQuestSettings().GetQuestByType(quests[i]));
            profile.QuestsProfile.DailyQuestsSlots = [.. slots];
            QuestManager.StartCheckQuestProgress(RoundController.I.GetArcher(Side.Left, 0).Body, RoundController.I.GetArcher(Side.Right, 0).Body);
        });

        Assert.That(duel.Problems, Is.Empty);
        return quests.Where((_, i) => slots[i].isEmptySlot || slots[i].currentProgress > 0);
    }
}
