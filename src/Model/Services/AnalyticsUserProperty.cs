namespace Kelthorn.Services;

/// <summary>Analytics properties of a player. Each one is recorded under its name in snake case.</summary>
public enum AnalyticsUserProperty
{
    PlayerLevel = 0,
    EloNumber = 1,
    StrengthNumber = 2,
    UserStatus = 3,
    EloLevel = 4,
    InstallDate = 5,
    InstallCount = 6,
    CustomerUserID = 7,
    Coins = 8,
    Gems = 9,
    Dust = 10,
    Keys = 11,
    ComplaintsFlag = 12,
    ComplaintsName = 13,
    LaunchCount = 14,
    SessionTime = 15,
    AdverId = 16,
    ATTStatus = 17,
    DeviceType = 18,
    HpInfo = 19,
    ShieldInfo = 20,
    FlagInfo = 21,
    BowInfo = 22,
    SessionCount = 23,
    BattlePassOwner = 24,
    BpLevel = 25,
    AdBlock = 26,
}
