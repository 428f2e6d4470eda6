namespace Kelthorn.Level;

/// <summary>Stored as a number: never change one.</summary>
public enum World
{
    Swamp = 0,
    Vulcan = 1,
    Castle = 2,
    Ice = 3,
    Jungle = 4,
    Training = 5,
}
