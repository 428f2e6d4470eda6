namespace Kelthorn.Progression;

/// <summary>How a level of the battle pass was reached, for analytics.</summary>
public enum BpStatType
{
    Gems = 0,
    Experience = 1,
    Money = 2,
}
