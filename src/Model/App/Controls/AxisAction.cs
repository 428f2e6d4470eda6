namespace Kelthorn.App;

/// <summary>What a stick or a trigger is for.</summary>
public enum AxisAction
{
    Pull = 0,
    AimX = 1,
    AimY = 2,
    Horizontal = 3,
    Vertical = 4,
}
