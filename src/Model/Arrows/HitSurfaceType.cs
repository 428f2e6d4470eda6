namespace Kelthorn.Arrows;

/// <summary>Determines what happens to an arrow when it hits an object.</summary>
public enum HitSurfaceType
{
    /// <summary>The arrow sticks in the object, glances off or breaks.</summary>
    Resistant = 0,

    /// <summary>Most arrows skewer the object and carry it along.</summary>
    Weak = 1,

    /// <summary>The arrow flies on unhindered.</summary>
    Soft = 2,
}
