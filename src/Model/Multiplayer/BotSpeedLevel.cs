namespace Kelthorn.Multiplayer;

/// <summary>How quickly a bot acts. The names appear in the paths of settings files.</summary>
public enum BotSpeedLevel
{
    Tutor = 0,
    Fast = 1,
    Medium = 2,
    Slow = 3,
}
