namespace Kelthorn.Tools.Economy.Model;

/// <summary>A slot that holds one quest.</summary>
/// <param name="IsFree">Whether the slot is open to all players. Other slots require the battle pass.</param>
/// <param name="Difficulty">Difficulty of the quests in the slot.</param>
/// <param name="Limit">
/// Maximum number of season quests of this difficulty that a player can have at the same time. Free slots and battle pass slots are counted
/// separately. Not used for other quests.
/// </param>
internal sealed record QuestSlot(bool IsFree, QuestDifficulty Difficulty, int Limit = 0);

/// <summary>
/// Quests, which give battle pass experience. Players complete them by playing normally with the right arrows in the quiver.
/// </summary>
internal static class Quests
{
    public static readonly QuestDifficulty[] Difficulties = [QuestDifficulty.Easy, QuestDifficulty.Medium, QuestDifficulty.Hard, QuestDifficulty.AdsQuest];

    /// <summary>Battle pass experience for completing a quest, by difficulty.</summary>
    public static readonly int[] PassExp = [30, 50, 80, 15];

    /// <summary>Slots for daily quests.</summary>
    public static readonly QuestSlot[] Daily =
        [new(true, QuestDifficulty.Easy), new(true, QuestDifficulty.Easy), new(true, QuestDifficulty.Medium), new(false, QuestDifficulty.Medium)];

    /// <summary>Slots for season quests.</summary>
    public static readonly QuestSlot[] Season =
        [new(true, QuestDifficulty.Medium, 1), new(true, QuestDifficulty.Hard, 1), new(false, QuestDifficulty.Hard, 1)];

    /// <summary>Slots for quests that the player completes by watching an advert.</summary>
    public static readonly QuestSlot[] Sponsor = [new(true, QuestDifficulty.AdsQuest), new(true, QuestDifficulty.AdsQuest)];

    /// <summary>Days on which new season quests arrive. All other quests arrive every day.</summary>
    public static readonly DayOfWeek[] SeasonDays = [DayOfWeek.Monday, DayOfWeek.Thursday];

    /// <summary>
    /// Intended maximum number of duels for completing an easy, medium or hard quest. 90% of players with the right arrows should stay
    /// within this limit.
    /// </summary>
    public static readonly int[] MaxDuels = [10, 20, 35];

    /// <summary>Number of headshots needed for an easy, medium or hard quest.</summary>
    public static readonly int[] HeadShots = [3, 7, 14];

    /// <summary>
    /// Damage needed for an easy, medium or hard quest, expressed as a number of hits. Special arrows have their own values in
    /// <see cref="HitsFor"/>.
    /// </summary>
    public static readonly float[] Hits = [4, 9, 18];

    /// <summary>
    /// Returns the damage needed for an easy, medium or hard quest, expressed as a number of hits. Special arrows need fewer hits, because
    /// the quiver holds only one or two of each type.
    /// </summary>
    /// <param name="head">Arrow type that the quest requires, or null for any.</param>
    public static float[] HitsFor(ArrowheadType? head)
    {
        if (head is null or ArrowheadType.Empty) return Hits;
        return ArrowKinds.Of(head.Value).Slot == QuiverSlotType.Normal ? [2, 4.5f, 9] : [0.6f, 2.5f, 5.5f];
    }

    /// <summary>Returns the number of shots with the given arrow type needed for an easy, medium or hard quest.</summary>
    public static int[] Shots(ArrowheadType head)
    {
        if (head == ArrowheadType.Empty) return [15, 30, 60];
        return ArrowKinds.Of(head).Slot == QuiverSlotType.Normal ? [5, 10, 18] : [3, 6, 10];
    }

    /// <summary>Arrow types that quests can require, in the order of the game's quest types.</summary>
    public static readonly ArrowheadType[] Heads =
    [
        ArrowheadType.Empty, ArrowheadType.Cluster, ArrowheadType.Laser, ArrowheadType.Sword, ArrowheadType.Shard,
        ArrowheadType.Fire, ArrowheadType.Ice, ArrowheadType.Tesla, ArrowheadType.Bomb, ArrowheadType.Arc,
    ];
}
