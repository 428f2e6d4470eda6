namespace Kelthorn.Level;

/// <summary>Can stand on the straight line between the archers.</summary>
public interface IMovableObstacle
{
    /// <summary>It doesn't at the moment.</summary>
    bool AllowsDirectShot { get; }
}
