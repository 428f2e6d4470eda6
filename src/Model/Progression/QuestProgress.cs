namespace Kelthorn.Progression;

/// <summary>Target of a quest at one difficulty. Saved with the quest.</summary>
public sealed record QuestProgress
{
    public required QuestDifficulty Difficulty { get; set; }

    /// <summary>Amount that completes the quest, such as a number of headshots or the total damage.</summary>
    public required int ProgressBar { get; set; }

    /// <summary>
    /// For damage quests: number of hits needed. <see cref="ProgressBar"/> is calculated from this number and the damage of the player's
    /// arrows.
    /// </summary>
    public required float ProgressBarMultiplier { get; set; }
}
