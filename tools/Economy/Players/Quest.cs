using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

internal enum QuestGoal { HeadShots, AnyDamage, DamageWith, ShotsWith }

/// <summary>A quest that a player is about to fulfil. Head: the arrowhead that it asks for.</summary>
internal sealed class Quest(QuestGoal goal, ArrowheadType? head, QuestDifficulty difficulty, bool isSeason, int amount)
{
    private int left = amount;

    public (QuestGoal, ArrowheadType?) Kind => (goal, head);
    public QuestDifficulty Difficulty => difficulty;
    public bool IsSeason => isSeason;
    public bool IsDone => left <= 0;

    /// <summary>Since the player has it.</summary>
    public int Duels { get; private set; }

    public void Count(Fighter duel)
    {
        Duels++;
        left -= goal switch
        {
            QuestGoal.HeadShots => duel.HeadShots,
            QuestGoal.AnyDamage => (int)duel.Dealt.Values.Sum(),
            QuestGoal.DamageWith => (int)duel.Dealt.GetValueOrDefault(head!.Value),
            _ => duel.Loosed.GetValueOrDefault(head!.Value),
        };
    }
}
