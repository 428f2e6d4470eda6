using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Arrows;

/// <summary>A point on the ground that spreading fire or ice has reached. It moves with the ground.</summary>
/// <param name="ground">The ground under the point.</param>
/// <param name="position">World position of the point.</param>
/// <param name="up">Surface normal of the ground.</param>
/// <param name="level">
/// Maximum number of points that can still follow further out on the same side. Flames and ice spikes are taller at points with a higher
/// level.
/// </param>
public sealed class SpreadPoint(Transform ground, Vector2 position, Vector2 up, int level)
{
    private readonly Vector3 localPosition = ground.ToLocal(position.To_XYz(0));
    private readonly Vector3 localUpPoint = ground.ToLocal((position + up).To_XYz(0));

    public int Level => level;

    /// <summary>Game time at which the fire or ice reached this point, in seconds.</summary>
    public float ReachedAt { get; } = Time.Now;

    /// <summary>Whether the ground under the point still exists.</summary>
    public bool HasGround => ground.Object.IsAlive();

    public Vector2 Position => ground.ToWorld(localPosition).XY();

    public Vector2 Up => ground.ToWorld(localUpPoint).XY() - Position;
}
