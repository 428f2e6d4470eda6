using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Draws arrow trajectories as rows of dots, to help the player aim.</summary>
internal sealed class TutorDotBar : Graphic
{
    /// <summary>Flight time from the bow to the first dot, in seconds. Flight time runs slightly faster than game time.</summary>
    private const float FirstDotTime = 0.09f;

    /// <summary>Flight time from one dot to the next, in seconds.</summary>
    private const float DotInterval = 0.04f;

    private const float FirstRadius = 10.5f, LastRadius = 7;

    /// <summary>How quickly the dots fade in, in opacity per second.</summary>
    private const float FadeRate = 5;

    private readonly List<Row> rows = [];
    private float alpha;

    public required PaperWorld World { get; init; }

    /// <summary>Adds a row of dots along a trajectory.</summary>
    /// <param name="trajectory">Trajectory of a shot to the right.</param>
    /// <param name="wind">Effective wind on the arrow, from <see cref="ShotTrajectory.GetWind"/>.</param>
    /// <param name="count">Maximum number of dots.</param>
    /// <param name="kind">Type of trajectory, which determines the colour of the dots.</param>
    /// <param name="maxX">X coordinate beyond which no dots are drawn, in world units.</param>
    public void AddRow(ShotTrajectory trajectory, float wind, int count, TrajectoryKind kind, float maxX = float.MaxValue) =>
        rows.Add(new(trajectory, wind, count, kind, maxX));

    public void Clear() => rows.Clear();

    protected override void OnFrame() => alpha = rows.Count == 0 ? 0 : Math.Min(1, alpha + FadeRate * Time.Delta);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, World);
        foreach (var row in rows)
        {
            var (face, edge) = row.Kind switch
            {
                TrajectoryKind.Hit => (Style.Gold, paper.Ink),
                TrajectoryKind.WindlessShot => (Style.Mix(World.Tone(4), World.Tone(0), 0.35f), World.Tone(5)),
                _ => (World.Tone(0), paper.Ink),
            };

            byte shade = (byte)(255 * alpha);
            for (int i = 0; i < row.Count; i++)
            {
                var at = row.Trajectory.GetPositionAt(FirstDotTime + DotInterval * i, towardRight: true, row.Wind);
                if (at.X > row.MaxX) break;

                float radius = float.Lerp(FirstRadius, LastRadius, i / (row.Count - 1f));
                Arrow.Dot(paper, OverlayCoordinates.FromWorld(Rect, at), radius, face.WithAlpha(shade), edge.WithAlpha(shade));
            }
        }
    }

    private readonly record struct Row(ShotTrajectory Trajectory, float Wind, int Count, TrajectoryKind Kind, float MaxX);
}

/// <summary>Types of trajectories that can be drawn as dots. Each has its own colour.</summary>
internal enum TrajectoryKind
{
    /// <summary>Trajectory that the player should aim for.</summary>
    SuggestedShot,

    /// <summary>Trajectory of the player's current aim. Shown only if it would hit the target.</summary>
    Hit,

    /// <summary>Trajectory that would hit if there were no wind. Shown for comparison.</summary>
    WindlessShot,
}
