namespace Morvek.Common;

/// <summary>Log category: the feature or system that a message is about.</summary>
public enum LogChannel
{
    Development = 0,
    Bot = 1,
    Cloud = 2,
    Matchmaking = 3,
    Rewards = 4,
    Debug = 5,
    Server = 6,
    Service = 7,
    Customization = 8,
    Input = 9,
    SceneLoader = 10,
    Analytics = 11,
    Persistent = 12,
    Attribution = 13,
    InGameOffers = 14,
    Environment = 15,
    Migration = 17,
    RemoteConfig = 18,
    Notification = 19,
    Advertising = 20,
    SystemInitialization = 21,
    ArcheryGameplay = 22,
    Quests = 23,
}
