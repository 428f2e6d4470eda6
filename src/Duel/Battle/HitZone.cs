namespace Kelthorn.Battle;

/// <summary>Part of an archer's body that a bot aims at.</summary>
public enum HitZone
{
    None = 0,
    Head = 1,
    Body = 2,
    Legs = 3,
}
