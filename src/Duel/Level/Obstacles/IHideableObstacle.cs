namespace Kelthorn.Level;

/// <summary>An obstacle that appears and disappears during the battle.</summary>
public interface IHideableObstacle
{
    /// <summary>Whether the obstacle currently prevents bots from becoming more accurate with each shot.</summary>
    bool BlocksDispersionReduction { get; }
}
