using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

internal enum QuestGoal { HeadShots, AnyDamage, DamageWith, ShotsWith }

/// <summary>A simulated player's current quest.</summary>
/// <param name="goal">Type of goal, such as headshots.</param>
/// <param name="head">Arrow type that the quest requires, or null for any.</param>
/// <param name="difficulty">Difficulty of the quest.</param>
/// <param name="isSeason">Whether this is a season quest rather than a daily one.</param>
/// <param name="amount">Number of headshots or shots, or amount of damage, needed to complete the quest.</param>
internal sealed class Quest(QuestGoal goal, ArrowheadType? head, QuestDifficulty difficulty, bool isSeason, int amount)
{
    private int remaining = amount;

    public (QuestGoal, ArrowheadType?) Kind => (goal, head);
    public QuestDifficulty Difficulty => difficulty;
    public bool IsSeason => isSeason;
    public bool IsDone => remaining <= 0;

    /// <summary>Number of duels that the player has fought since they got the quest.</summary>
    public int Duels { get; private set; }

    /// <summary>Adds the results of a duel to the quest's progress.</summary>
    /// <param name="duel">The player's archer, with the statistics of the duel.</param>
    public void CountDuel(Fighter duel)
    {
        Duels++;
        remaining -= goal switch
        {
            QuestGoal.HeadShots => duel.HeadShots,
            QuestGoal.AnyDamage => (int)duel.DamageByArrow.Values.Sum(),
            QuestGoal.DamageWith => (int)duel.DamageByArrow.GetValueOrDefault(head!.Value),
            _ => duel.ShotsByArrow.GetValueOrDefault(head!.Value),
        };
    }
}
