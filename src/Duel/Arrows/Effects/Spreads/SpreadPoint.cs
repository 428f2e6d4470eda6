using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A place on the ground that a <see cref="SpreadController"/> has reached. It goes along with that ground.</summary>
/// <param name="ground">On which it lies.</param>
/// <param name="at">In the world.</param>
/// <param name="up">Away from the ground.</param>
/// <param name="level">Steps that the spread had left: the more, the larger.</param>
public sealed class SpreadPoint(Transform ground, Vector2 at, Vector2 up, int level)
{
    private readonly Vector3 foot = ground.ToLocal(at.To_XYz(0)), above = ground.ToLocal((at + up).To_XYz(0));

    public int Level => level;

    public float Born { get; } = Time.Now;

    public bool IsThere => ground.Object.IsAlive();

    public Vector2 Position => ground.ToWorld(foot).XY();

    public Vector2 Up => ground.ToWorld(above).XY() - Position;
}
