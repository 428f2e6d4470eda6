using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>Simulates a strip of cloth, such as a scarf end, as a chain of points. The first point is attached to the wearer.</summary>
/// <param name="count">Number of points.</param>
/// <param name="length">Distance between neighbouring points, in hundredths of a head height.</param>
public sealed class Ribbon(int count, float length)
{
    /// <summary>Duration of a simulation step, in seconds.</summary>
    private const float StepSeconds = 1 / 120f;

    public readonly Vector2[] Points = new Vector2[count];
    private readonly Vector2[] previousPoints = new Vector2[count];

    /// <summary>Time that hasn't been simulated yet, in seconds.</summary>
    private float pendingSeconds;

    /// <summary>Advances the cloth simulation by the elapsed time.</summary>
    /// <param name="root">New position of the first point.</param>
    /// <param name="acceleration">Acceleration due to wind and gravity, in hundredths of a head height per second squared.</param>
    /// <param name="clock">Time that drives the flutter, in seconds.</param>
    /// <param name="dt">Elapsed time, in seconds.</param>
    public void Step(Vector2 root, Vector2 acceleration, float clock, float dt)
    {
        const float keptSpeed = .94f;                    // fraction per step
        const float minSpan = 1.8f;                      // between points two segments apart, in segment lengths
        const float minHeight = 8;                       // above the ground

        if (Points[0] == default)
            for (int i = 0; i < count; i++)
                Points[i] = previousPoints[i] = root - new Vector2(i * length, 0);

        for (pendingSeconds += dt; pendingSeconds > 0; pendingSeconds -= StepSeconds)
        {
            Points[0] = root;
            for (int i = 1; i < count; i++)
            {
                var flutter = new Vector2(0, Sin(clock * 6 - i * .9f) * (120 + Abs(acceleration.X) * .45f));
                var move = (Points[i] - previousPoints[i]) * keptSpeed;
                previousPoints[i] = Points[i];
                Points[i] += move + (acceleration + flutter) * (StepSeconds * StepSeconds);
            }

            for (int i = 1; i < count; i++)
            {
                var d = Points[i] - Points[i - 1];
                Points[i] = Points[i - 1] + d * (length / Max(d.Length(), .01f));
                if (i > 1)                                  // cloth bends, but doesn't curl up
                {
                    var fold = Points[i] - Points[i - 2];
                    float missingLength = minSpan * length - fold.Length();
                    if (missingLength > 0)
                        Points[i] += fold * (missingLength / Max(fold.Length(), 1) * .5f);
                }
                Points[i].Y = Max(Points[i].Y, minHeight);
            }
        }
    }
}
