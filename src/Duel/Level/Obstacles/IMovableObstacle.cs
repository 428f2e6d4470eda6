namespace Kelthorn.Level;

/// <summary>An obstacle that can move into the direct line between the archers.</summary>
public interface IMovableObstacle
{
    /// <summary>Whether the obstacle currently leaves the direct line between the archers free.</summary>
    bool AllowsDirectShot { get; }
}
