namespace Kelthorn.Battle;

public enum ShieldSize
{
    None = 0,
    Small = 1,
    Medium = 2,
    Big = 3,
}
