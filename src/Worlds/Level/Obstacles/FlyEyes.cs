using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// Moves the eyes of a fly. They follow a single flying arrow and dart about if there are several. After a hit, they look at the shooter.
/// </summary>
internal sealed class FlyEyes(Transform fly)
{
    /// <summary>How quickly the eyes turn to a new direction, per second.</summary>
    private const float Pace = 9;

    /// <summary>How long the fly looks at the shooter after a hit, in seconds.</summary>
    private const float OffendedTime = 2;

    /// <summary>Chance that the eyes look in different directions while no arrow is flying.</summary>
    private const float SquintChance = 0.2f;

    /// <summary>Current directions of the left and the right eye.</summary>
    private readonly Vector2[] looks = [new(-1, 0), new(-1, 0)];

    /// <summary>Target directions of the left and the right eye.</summary>
    private readonly Vector2[] goals = [new(-1, 0), new(-1, 0)];

    private float nextChange;

    /// <summary>Direction in which the left eye looks, from -1 to 1 on each axis. y points down.</summary>
    public SKPoint Left => new(looks[0].X, -looks[0].Y);

    /// <summary>Direction in which the right eye looks, from -1 to 1 on each axis. y points down.</summary>
    public SKPoint Right => new(looks[1].X, -looks[1].Y);

    /// <summary>Makes the fly look at the current archer for a moment. Call this when the fly has been hit.</summary>
    public void LookAtShooter()
    {
        float x = RoundController.I.GetCurrentArcher().Side == Side.Left ? -1 : 1;
        goals[0] = goals[1] = new(x, -0.3f);
        nextChange = Time.Now + OffendedTime;
    }

    public void Step(float seconds)
    {
        if (MissileCounter.I.Count == 1) FollowArrow(MissileCounter.I.GetFirstArrow()!.GetPosition2D());
        else if (Time.Now >= nextChange) Choose(MissileCounter.I.Count > 1);
        for (int i = 0; i < looks.Length; i++) looks[i] = Vector2.Lerp(looks[i], goals[i], (seconds * Pace).Saturate());
    }

    private void FollowArrow(Vector2 arrow)
    {
        var way = arrow - fly.Position.XY();
        if (way != default) goals[0] = goals[1] = Vector2.Normalize(way);
    }

    private void Choose(bool isBusy)
    {
        for (int i = 0; i < goals.Length; i++)
        {
            if (isBusy) goals[i] = new(Rnd.Random(1f), Rnd.Random(1f));
            else goals[i] = new(Rnd.Chance(0.5f) ? -1 : 1, Rnd.Random(0.4f));
        }
        if (!isBusy && !Rnd.Chance(SquintChance)) goals[1] = goals[0];
        nextChange = Time.Now + (isBusy ? 0.25f : Rnd.Random(1f, 3f));
    }
}
