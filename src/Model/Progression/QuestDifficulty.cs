namespace Kelthorn.Progression;

/// <summary>
/// Difficulty of a quest, which determines its target and reward. Saved as a number, so existing values must never change.
/// </summary>
public enum QuestDifficulty
{
    Easy = 0,
    Medium = 1,
    Hard = 2,
    AdsQuest = 3,
    None = 9999,
}
