namespace Kelthorn.Multiplayer;

/// <summary>How quickly a bot aims. The names are parts of settings paths.</summary>
public enum BotSpeedLevel
{
    Tutor = 0,
    Fast = 1,
    Medium = 2,
    Slow = 3,
}
