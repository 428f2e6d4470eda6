namespace Kelthorn.Level;

/// <summary>Where birds come from.</summary>
public enum BirdSide { Both = 0, Left = 1, Right = 2 }

/// <summary>A part of the sky in which birds cross the place of play.</summary>
/// <param name="Direction">Where they come from.</param>
/// <param name="MinHeight">The lowest flies so high.</param>
/// <param name="MaxHeight">The highest.</param>
/// <param name="AppearanceRate">How many of them fly here, compared with the other parts.</param>
public readonly record struct FlyingArea(BirdSide Direction, float MinHeight, float MaxHeight, int AppearanceRate);
