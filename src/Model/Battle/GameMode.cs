namespace Kelthorn.Battle;

/// <summary>Battle modes.</summary>
public enum GameMode
{
    /// <summary>A duel against a bot.</summary>
    SinglePlayer = 0,

    /// <summary>A test battle in which two players on one device try out all arrows.</summary>
    TestLocalMP = 1,

    /// <summary>An online duel against a random opponent.</summary>
    MultiPlayer = 2,

    /// <summary>A tutorial battle against the training dummy.</summary>
    Doll = 3,

    /// <summary>A test battle for trying out obstacles.</summary>
    ObstTest = 4,
    TestBotMP = 5,

    /// <summary>Not used at present. Tutorial battles use <see cref="Doll"/>.</summary>
    Tutor = 6,

    /// <summary>A practice battle against the training dummy, outside the tutorial.</summary>
    Training = 7,
    WithFriendOffline = 8,
    WithFriendOnline = 9,
}
