using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A point on the ground that a <see cref="SpreadController"/> has reached. Moves along with the ground.</summary>
/// <param name="ground">The ground under the point.</param>
/// <param name="at">World position of the point.</param>
/// <param name="up">Surface normal of the ground.</param>
/// <param name="level">
/// Maximum number of points that can still follow on the same side. Flames and spikes are taller at higher levels.
/// </param>
public sealed class SpreadPoint(Transform ground, Vector2 at, Vector2 up, int level)
{
    private readonly Vector3 foot = ground.ToLocal(at.To_XYz(0));
    private readonly Vector3 above = ground.ToLocal((at + up).To_XYz(0));

    public int Level => level;

    /// <summary>When the fire or ice reached this point.</summary>
    public float Born { get; } = Time.Now;

    /// <summary>Whether the ground under the point still exists.</summary>
    public bool IsThere => ground.Object.IsAlive();

    public Vector2 Position => ground.ToWorld(foot).XY();

    public Vector2 Up => ground.ToWorld(above).XY() - Position;
}
