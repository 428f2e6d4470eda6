using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Tools.Duels;

namespace Kelthorn.Tools.Tests;

/// <summary>Tests that players can make progress in all quests about arrows, using simulated duels.</summary>
public class QuestTests
{
    private const int Arrows = 9, MostDuels = 5;

    private static readonly QuestType[] ofAllArrows = [QuestType.Headshots, QuestType.AnyDamage];

    private static IEnumerable<ArrowheadType> Kinds => Enum.GetValues<ArrowheadType>().Where(static kind => Enum.TryParse<QuestType>($"{kind}Damage", out _));

    [TestCaseSource(nameof(Kinds))]
    public void ADuelBringsTheQuestsOfItsArrowsOn(ArrowheadType kind)
    {
        QuestType damage = Enum.Parse<QuestType>($"{kind}Damage"), shot = Enum.Parse<QuestType>($"{kind}Shot");
        var missing = new HashSet<QuestType>([.. ofAllArrows, damage, shot]);
        for (int seed = 0; seed < MostDuels && missing.Count > 0; seed++) missing.ExceptWith(Fight(seed, kind, [.. missing]));
        Assert.That(missing, Is.Empty);
    }

    /// <summary>Simulates a duel with a certain type of arrow. Returns the quests in which the player has made progress.</summary>
    private static IEnumerable<QuestType> Fight(int seed, ArrowheadType kind, QuestType[] quests)
    {
        QuestSlotData[] slots = [.. quests.Select(static _ => new QuestSlotData { isFreeSlot = true, questDifficulty = QuestDifficulty.Hard })];
        Duelist hand = new(Bot: null, Error: 2.5f), rival = new(Bot: null, Error: 7);
        if (kind != ArrowheadType.Empty) hand = hand with { Arrows = [new(kind, 1, Arrows)] };

        var duel = Arena.Fight(seed, _ => new(hand, rival, Side.Left, new(World.Swamp, 22, "Prefabs/Obstacles/Open")), _ =>
        {
            var profile = ProfileManager.Profile;
            (profile.IsTutorCompleted, profile.ArrowLevels[kind]) = (true, 1);
            BattlePassManager.ActivateNewSeason();
            for (int i = 0; i < quests.Length; i++) slots[i].Put(SettingsProvider.GetQuestSettings().GetQuestByType(quests[i]));
            profile.QuestsProfile.DailyQuestsSlots = [.. slots];
            QuestManager.StartCheckQuestProgress(RoundController.I.GetArcher(Side.Left, 0).Body, RoundController.I.GetArcher(Side.Right, 0).Body);
        });

        Assert.That(duel.Problems, Is.Empty);
        return quests.Where((_, i) => slots[i].isEmptySlot || slots[i].currentProgress > 0);
    }
}
