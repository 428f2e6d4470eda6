namespace Kelthorn.App;

/// <summary>Actions controlled by gamepad sticks and triggers.</summary>
public enum AxisAction
{
    /// <summary>Draws the bow.</summary>
    Pull = 0,
    AimX = 1,
    AimY = 2,
    Horizontal = 3,
    Vertical = 4,
}
