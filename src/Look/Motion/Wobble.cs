using static System.MathF;

namespace Kelthorn.Look;

/// <summary>One number on a spring: a hat, a feather, the tip of a wisp.</summary>
public sealed class Wobble(float hertz, float damping)
{
    private float speed;
    public float Value { get; private set; }

    public void Push(float kick) => speed += kick * hertz * Tau;

    public void Step(float goal, float dt)
    {
        float x = Value;
        new PoseEase(hertz, damping).Run(ref x, ref speed, goal, dt);
        Value = x;
    }
}
