namespace Kelthorn.Multiplayer;

/// <summary>How quickly a bot acts. The names are part of settings file paths, so they must match the files.</summary>
public enum BotSpeedLevel
{
    Tutor = 0,
    Fast = 1,
    Medium = 2,
    Slow = 3,
}
