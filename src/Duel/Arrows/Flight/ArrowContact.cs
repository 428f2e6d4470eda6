namespace Kelthorn.Arrows;

/// <summary>What an arrow has met in a step.</summary>
public enum ArrowContact
{
    None = 0,

    /// <summary>With its tip.</summary>
    Hit = 1,

    /// <summary>With its middle or its end.</summary>
    Touch = 2,

    /// <summary>It has left the place of the battle.</summary>
    Edge = 3,
}
