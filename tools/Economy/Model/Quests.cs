namespace Kelthorn.Tools.Economy.Model;

/// <param name="IsFree">Also for those without the pass.</param>
/// <param name="Limit">The most slots of this kind that the season's section may have.</param>
internal sealed record QuestSlot(bool IsFree, QuestDifficulty Difficulty, int Limit = 0);

/// <summary>Small goals that move the pass on. They are reached by playing, with the arrows that they ask for in the quiver.</summary>
internal static class Quests
{
    public static readonly QuestDifficulty[] Difficulties = [QuestDifficulty.Easy, QuestDifficulty.Medium, QuestDifficulty.Hard, QuestDifficulty.AdsQuest];

    public static readonly int[] PassExp = [30, 50, 80, 15]; // by difficulty

    public static readonly QuestSlot[]
        Daily = [new(true, QuestDifficulty.Easy), new(true, QuestDifficulty.Easy), new(true, QuestDifficulty.Medium), new(false, QuestDifficulty.Medium)],
        Season = [new(true, QuestDifficulty.Medium, 1), new(true, QuestDifficulty.Hard, 1), new(false, QuestDifficulty.Hard, 1)],
        Sponsor = [new(true, QuestDifficulty.AdsQuest), new(true, QuestDifficulty.AdsQuest)];

    /// <summary>The season's slots are filled on these days, all others every day.</summary>
    public static readonly DayOfWeek[] SeasonDays = [DayOfWeek.Monday, DayOfWeek.Thursday];

    // Easy, medium, hard

    /// <summary>90 of 100 players do it in so many duels, if they carry its arrows.</summary>
    public static readonly int[] MostDuels = [10, 20, 35];

    public static readonly int[] HeadShots = [3, 7, 14];
    public static readonly float[] Hits = [4, 9, 18]; // how many hits' worth of damage

    /// <summary>Fewer for arrows of which a quiver holds only two or one.</summary>
    public static float[] HitsFor(ArrowheadType? head) =>
        head is null or ArrowheadType.Empty ? Hits : ArrowKinds.Of(head.Value).Slot == QuiverSlotType.Normal ? [2, 4.5f, 9] : [0.6f, 2.5f, 5.5f];

    public static int[] Shots(ArrowheadType head)
    {
        if (head == ArrowheadType.Empty) return [15, 30, 60];
        return ArrowKinds.Of(head).Slot == QuiverSlotType.Normal ? [5, 10, 18] : [3, 6, 10];
    }

    /// <summary>Arrowheads that quests may ask for, in the order in which the game counts the quests.</summary>
    public static readonly ArrowheadType[] Heads =
    [
        ArrowheadType.Empty, ArrowheadType.Cluster, ArrowheadType.Laser, ArrowheadType.Sword, ArrowheadType.Shard,
        ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Tesla, ArrowheadType.Bomb, ArrowheadType.Arc,
    ];
}
