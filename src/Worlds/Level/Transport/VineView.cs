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
    /// <summary>Distance from the centre of the obstacle up to the end of the vine, in world units.</summary>
    private const float Above = 0.8f;

    /// <summary>Acceleration of the free end towards its rest position, per world unit of distance.</summary>
    private const float Pull = 9;

    /// <summary>How quickly the free end loses its speed, per second.</summary>
    private const float Drag = 0.8f;

    /// <summary>Position of the lower end relative to the upper end, in world units.</summary>
    private Vector2 end;

    private Vector2 speed;
    private float length;

    public required SpotController Spot { get; init; }

    protected override void OnFrame()
    {
        if (Time.Delta <= 0) return;
        var before = end;

        if (Spot.IsAlive() && Spot.Transporter.Obstacle is { } load && load.Spot == Spot)
        {
            end = (load.Transform.Position - Transform.Position).XY() + new Vector2(0, Above);
            speed = (end - before) / Time.Delta;
            length = end.Length();
            return;
        }

        speed += (new Vector2(0, -length) - end) * (Pull * Time.Delta);
        speed *= MathF.Exp(-Drag * Time.Delta);
        end += speed * Time.Delta;
    }

    protected override void Draw(Paper paper) => Obstacles.Vine(paper, default, end.OnCanvas(), speed.X);
}
