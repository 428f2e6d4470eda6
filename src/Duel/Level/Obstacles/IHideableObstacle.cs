namespace Kelthorn.Level;

/// <summary>Comes and goes.</summary>
public interface IHideableObstacle
{
    /// <summary>While it is there, bots don't get any better from shot to shot.</summary>
    bool BlocksDispersionReduction { get; }
}
