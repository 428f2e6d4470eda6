namespace Kelthorn.Level;

/// <summary>Worlds in which battles take place. Saved as numbers, so existing values must never change.</summary>
public enum World
{
    Swamp = 0,
    Vulcan = 1,
    Castle = 2,
    Ice = 3,
    Jungle = 4,
    Training = 5,
}
