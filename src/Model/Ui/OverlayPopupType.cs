namespace Kelthorn.Ui;

/// <summary>Popups that can appear on top of any page. Only one of them is shown at a time.</summary>
public enum OverlayPopupType
{
    ReplaceTask = 2,
    GDPR = 4,
    NewVersion = 5,
    ResolveConflictSaves = 6,
    PurchaseConfirm = 7,
    UpdateRequired = 8,
    ScheduleEvent = 9,
    Rating = 10,
    PauseRound = 12,
    NameInput = 13,
    FirstNameInput = 14,
    Quit = 15,
    NoInternet = 16,
    Error = 17,
    OfferAggregator = 18,
    KeyExchange = 19,
    ChestExchange = 20,
    PurchaseChestConfirm = 21,
    Feedback = 22,
    TutorialResourceReward = 23,
    TutorialArrowReward = 24,
    PlayedElsewhere = 25,
    UnreadableSave = 26,
    LeftDuel = 27,
}
