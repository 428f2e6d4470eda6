namespace Kelthorn.Progression;

/// <summary>How much a quest asks for. Saved with the quest.</summary>
public sealed record QuestProgress
{
    public required QuestDifficulty Difficulty { get; set; }

    /// <summary>The count that completes it.</summary>
    public required int ProgressBar { get; set; }

    /// <summary>For quests of damage, which work out their count from the strength of the player's arrows.</summary>
    public required float ProgressBarMultiplier { get; set; }
}
