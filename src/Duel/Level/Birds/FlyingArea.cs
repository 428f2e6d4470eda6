namespace Kelthorn.Level;

/// <summary>Sides from which birds can come.</summary>
public enum BirdSide { Both = 0, Left = 1, Right = 2 }

/// <summary>Range of heights at which birds cross the play area.</summary>
/// <param name="Direction">Side from which the birds come.</param>
/// <param name="MinHeight">Minimum flight height, in world units.</param>
/// <param name="MaxHeight">Maximum flight height, in world units.</param>
/// <param name="AppearanceRate">How often birds appear in this area, relative to the other areas.</param>
public readonly record struct FlyingArea(BirdSide Direction, float MinHeight, float MaxHeight, int AppearanceRate);
