namespace Kelthorn.Arrows;

/// <summary>Determines what happens to an arrow that hits a surface.</summary>
public enum HitSurfaceType
{
    /// <summary>The arrow sticks, glances off or breaks.</summary>
    Resistant = 0,

    /// <summary>The arrow pierces the object and carries it along.</summary>
    Weak = 1,

    /// <summary>The arrow flies on.</summary>
    Soft = 2,
}
