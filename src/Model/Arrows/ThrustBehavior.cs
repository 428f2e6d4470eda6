namespace Kelthorn.Arrows;

/// <summary>Whether an arrow sticks into what it hits.</summary>
public enum ThrustBehavior
{
    /// <summary>Only where it did damage.</summary>
    ByLogic = 0,
    Always = 1,
    Never = 2,
}
