namespace Kelthorn.Progression;

/// <summary>Also the index of a quest's targets and rewards. Stored as a number: never change one.</summary>
public enum QuestDifficulty
{
    Easy = 0,
    Medium = 1,
    Hard = 2,
    AdsQuest = 3,
    None = 9999,
}
