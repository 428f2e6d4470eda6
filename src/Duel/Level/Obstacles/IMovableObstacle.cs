namespace Kelthorn.Level;

/// <summary>An obstacle that can move into the direct line between the archers.</summary>
public interface IMovableObstacle
{
    /// <summary>Whether the direct line between the archers is currently clear of this obstacle.</summary>
    bool AllowsDirectShot { get; }
}
