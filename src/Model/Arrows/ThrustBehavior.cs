namespace Kelthorn.Arrows;

/// <summary>Determines whether an arrow sticks in its target.</summary>
public enum ThrustBehavior
{
    /// <summary>The arrow only sticks if it has done damage.</summary>
    ByLogic = 0,
    Always = 1,
    Never = 2,
}
