namespace Kelthorn.Progression;

/// <summary>How the player reached a battle pass level, for analytics.</summary>
public enum BpStatType
{
    Gems = 0,
    Experience = 1,
    Money = 2,
}
