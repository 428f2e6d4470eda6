namespace Kelthorn.Progression;

/// <summary>Progress target of a quest at one difficulty. Saved with the quest.</summary>
public sealed record QuestProgress
{
    public required QuestDifficulty Difficulty { get; set; }

    /// <summary>Progress needed to complete the quest, such as a number of headshots or an amount of damage.</summary>
    public required int ProgressBar { get; set; }

    /// <summary>
    /// Number of hits needed to complete a damage quest. Multiplied by the damage per hit to get <see cref="ProgressBar"/>.
    /// </summary>
    public required float ProgressBarMultiplier { get; set; }
}
