using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Marks the place of a doll shooter, and what the camera may show of it.</summary>
public sealed class DollShoterController : SingleBehaviour<DollShoterController>
{
    public required Transform Left { get; init; }

    public required Transform Right { get; init; }

    public required Transform Bottom { get; init; }

    public required Transform Top { get; init; }

    public Area Place => Area.Between(new(Left.Position.X, Bottom.Position.Y), new(Right.Position.X, Top.Position.Y));

    protected override void Construct() { }

    protected override void CleanUp() { }
}
