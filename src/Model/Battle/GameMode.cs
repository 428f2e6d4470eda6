namespace Kelthorn.Battle;

public enum GameMode
{
    SinglePlayer = 0,
    TestLocalMP = 1,
    MultiPlayer = 2,
    Doll = 3,
    ObstTest = 4,
    TestBotMP = 5,
    Tutor = 6,
    Training = 7,
    WithFriendOffline = 8,
    WithFriendOnline = 9,
}
