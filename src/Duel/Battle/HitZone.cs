namespace Kelthorn.Battle;

/// <summary>What an archer aims at.</summary>
public enum HitZone
{
    None = 0,
    Head = 1,
    Body = 2,
    Legs = 3,
}
