using System.Numerics;
using static System.MathF;

namespace Kelthorn.Look;

/// <summary>A chain of points that follows its first one: the ends of a scarf.</summary>
public sealed class Ribbon(int count, float length)
{
    private const float Tick = 1 / 120f;
    public readonly Vector2[] Points = new Vector2[count];
    private readonly Vector2[] last = new Vector2[count];
    private float owed;

    public void Step(Vector2 root, Vector2 push, float clock, float dt)
    {
        if (Points[0] == default)
            for (int i = 0; i < count; i++)
                Points[i] = last[i] = root - new Vector2(i * length, 0);
        for (owed += dt; owed > 0; owed -= Tick)
        {
            Points[0] = root;
            for (int i = 1; i < count; i++)
            {
                var flutter = new Vector2(0, Sin(clock * 6 - i * .9f) * (120 + Abs(push.X) * .45f));
                var move = (Points[i] - last[i]) * .94f;
                last[i] = Points[i];
                Points[i] += move + (push + flutter) * (Tick * Tick);
            }
            for (int i = 1; i < count; i++)
            {
                var d = Points[i] - Points[i - 1];
                Points[i] = Points[i - 1] + d * (length / Max(d.Length(), .01f));
                if (i > 1)                                                       // cloth bends, but does not curl up
                {
                    var fold = Points[i] - Points[i - 2];
                    float less = 1.8f * length - fold.Length();
                    if (less > 0)
                        Points[i] += fold * (less / Max(fold.Length(), 1) * .5f);
                }
                Points[i].Y = Max(Points[i].Y, 8);
            }
        }
    }
}
