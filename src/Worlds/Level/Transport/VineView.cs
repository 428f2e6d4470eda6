using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>The vine that an obstacle swings on. Left alone it swings to rest.</summary>
public sealed class VineView : PaperDrawable
{
    /// <summary>From the middle of the load up to where it holds on.</summary>
    private const float Above = 0.8f;

    private const float Pull = 9, Drag = 0.8f;

    private Vector2 end, speed;
    private float length;

    public required SpotController Spot { get; init; }

    protected override void OnFrame()
    {
        if (Time.Delta <= 0) return;
        var before = end;
        if (Spot.IsAlive() && Spot.Transporter.Obstacle is { } load && load.Spot == Spot)
        {
            end = (load.Transform.Position - Transform.Position).XY() + new Vector2(0, Above);
            (speed, length) = ((end - before) / Time.Delta, end.Length());
            return;
        }
        speed += (new Vector2(0, -length) - end) * (Pull * Time.Delta);
        speed *= MathF.Exp(-Drag * Time.Delta);
        end += speed * Time.Delta;
    }

    protected override void Draw(Paper paper) => Obstacles.Vine(paper, default, end.OnCanvas(), speed.X);
}
