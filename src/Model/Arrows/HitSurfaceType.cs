namespace Kelthorn.Arrows;

/// <summary>How a target takes the tip of an arrow.</summary>
public enum HitSurfaceType
{
    /// <summary>The arrow sticks in, glances off or breaks.</summary>
    Resistant = 0,

    /// <summary>The arrow skewers it.</summary>
    Weak = 1,

    /// <summary>The arrow flies on.</summary>
    Soft = 2,
}
