namespace Kelthorn.Progression;

/// <summary>How the player has reached a battle pass level. Sent to analytics.</summary>
public enum BpStatType
{
    Gems = 0,
    Experience = 1,
    Money = 2,
}
