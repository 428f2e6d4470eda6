namespace Kelthorn.Arrows;

/// <summary>Kind of contact that an arrow had during a fixed step, if any.</summary>
public enum ArrowContact
{
    None = 0,

    /// <summary>The tip has hit something.</summary>
    Hit = 1,

    /// <summary>The centre or the tail of the arrow has touched something.</summary>
    Touch = 2,

    /// <summary>The arrow has left the play area.</summary>
    Edge = 3,
}
