using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Draws the vine from which an obstacle hangs. When the obstacle is gone, the vine swings freely until it comes to rest.
/// </summary>
public sealed class VineView : PaperDrawable
{
    /// <summary>Height of the vine's lower end above the centre of the obstacle, in world units.</summary>
    private const float EndHeight = 0.8f;

    /// <summary>
    /// Stiffness of the simulated spring that pulls the free end back to its rest position, as acceleration per world unit of distance.
    /// </summary>
    private const float Stiffness = 9;

    /// <summary>Damping of the free end's swing, per second. Higher values bring it to rest faster.</summary>
    private const float Damping = 0.8f;

    /// <summary>Position of the vine's lower end relative to its upper end, in world units.</summary>
    private Vector2 endPosition;

    private Vector2 velocity;
    private float length;

    public required SpotController Spot { get; init; }

    protected override void OnFrame()
    {
        if (Time.Delta <= 0) return;
        var previousPosition = endPosition;

        if (Spot.IsAlive() && Spot.Transporter.Obstacle is { } obstacle && obstacle.Spot == Spot)
        {
            endPosition = (obstacle.Transform.Position - Transform.Position).XY() + new Vector2(0, EndHeight);
            velocity = (endPosition - previousPosition) / Time.Delta;
            length = endPosition.Length();
            return;
        }

        velocity += (new Vector2(0, -length) - endPosition) * (Stiffness * Time.Delta);
        velocity *= MathF.Exp(-Damping * Time.Delta);
        endPosition += velocity * Time.Delta;
    }

    protected override void Draw(Paper paper) => Obstacles.Vine(paper, default, endPosition.ToCanvas(), velocity.X);
}
