namespace Kelthorn.Progression;

public enum QuestGenerationResult
{
    None = 0,
    NoQuestBattlePassEnded = 1,
    NoQuestNoQuestsAvailable = 2,
    NoQuestSelectedQuestNotAvailable = 3,
    Success = 100,
}
