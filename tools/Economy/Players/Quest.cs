using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

internal enum QuestGoal { HeadShots, AnyDamage, DamageWith, ShotsWith }

/// <summary>A simulated player's current quest.</summary>
/// <param name="goal">What the player has to achieve.</param>
/// <param name="head">The arrowhead that the quest requires, or null for any.</param>
/// <param name="difficulty">Difficulty of the quest.</param>
/// <param name="isSeason">Whether this is a season quest rather than a daily one.</param>
/// <param name="amount">Number of headshots or shots, or the damage, that the quest asks for.</param>
internal sealed class Quest(QuestGoal goal, ArrowheadType? head, QuestDifficulty difficulty, bool isSeason, int amount)
{
    private int remaining = amount;

    public (QuestGoal, ArrowheadType?) Kind => (goal, head);
    public QuestDifficulty Difficulty => difficulty;
    public bool IsSeason => isSeason;
    public bool IsDone => remaining <= 0;

    /// <summary>Number of duels that the player has fought since they got the quest.</summary>
    public int Duels { get; private set; }

    /// <summary>Counts a duel towards the quest.</summary>
    /// <param name="duel">The player's archer in the duel.</param>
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
