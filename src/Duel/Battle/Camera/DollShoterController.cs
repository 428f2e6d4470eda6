using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Defines the camera bounds used by <see cref="CameraBehavior.SetShooterState"/>.</summary>
public sealed class DollShoterController : SingleBehaviour<DollShoterController>
{
    public required Transform Left { get; init; }

    public required Transform Right { get; init; }

    public required Transform Bottom { get; init; }

    public required Transform Top { get; init; }

    public Area Bounds => Area.Between(new(Left.Position.X, Bottom.Position.Y), new(Right.Position.X, Top.Position.Y));

    protected override void Construct() { }

    protected override void CleanUp() { }
}
