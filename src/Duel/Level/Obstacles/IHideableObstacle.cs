namespace Kelthorn.Level;

/// <summary>An obstacle that appears and disappears during the battle.</summary>
public interface IHideableObstacle
{
    /// <summary>Whether the obstacle is currently shown, so that bots shouldn't aim better from shot to shot.</summary>
    bool BlocksDispersionReduction { get; }
}
