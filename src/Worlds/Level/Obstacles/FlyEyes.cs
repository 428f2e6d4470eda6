using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>
/// Animates the eyes of a fly. They follow a single arrow in flight, or dart about if there are several. After a hit, they look at the
/// shooter.
/// </summary>
internal sealed class FlyEyes(Transform fly)
{
    /// <summary>Smoothing rate of the eye movement, per second. Higher values turn the eyes faster.</summary>
    private const float TurnRate = 9;

    /// <summary>How long the fly looks at the shooter after a hit, in seconds.</summary>
    private const float LookAtShooterTime = 2;

    /// <summary>Chance that the eyes look in different directions while no arrow is flying.</summary>
    private const float SquintChance = 0.2f;

    /// <summary>Current gaze directions of the left and right eye. y points up.</summary>
    private readonly Vector2[] directions = [new(-1, 0), new(-1, 0)];

    /// <summary>Gaze directions that the left and right eye are turning towards. y points up.</summary>
    private readonly Vector2[] targetDirections = [new(-1, 0), new(-1, 0)];

    private float nextChangeTime;

    /// <summary>Gaze direction of the left eye, from -1 to 1 on each axis. y points down.</summary>
    public SKPoint Left => new(directions[0].X, -directions[0].Y);

    /// <summary>Gaze direction of the right eye, from -1 to 1 on each axis. y points down.</summary>
    public SKPoint Right => new(directions[1].X, -directions[1].Y);

    /// <summary>Makes the fly look at the shooter for a moment. Call this when the fly has been hit.</summary>
    public void LookAtShooter()
    {
        float x = RoundController.I.GetCurrentArcher().Side == Side.Left ? -1 : 1;
        targetDirections[0] = targetDirections[1] = new(x, -0.3f);
        nextChangeTime = Time.Now + LookAtShooterTime;
    }

    public void Step(float seconds)
    {
        if (MissileCounter.I.Count == 1) FollowArrow(MissileCounter.I.GetFirstArrow()!.GetPosition2D());
        else if (Time.Now >= nextChangeTime) ChooseDirections(MissileCounter.I.Count > 1);
        for (int i = 0; i < directions.Length; i++) directions[i] = Vector2.Lerp(directions[i], targetDirections[i], (seconds * TurnRate).Saturate());
    }

    private void FollowArrow(Vector2 arrow)
    {
        var direction = arrow - fly.Position.XY();
        if (direction != default) targetDirections[0] = targetDirections[1] = Vector2.Normalize(direction);
    }

    private void ChooseDirections(bool hasManyArrows)
    {
        for (int i = 0; i < targetDirections.Length; i++)
        {
            if (hasManyArrows) targetDirections[i] = new(Rnd.Random(1f), Rnd.Random(1f));
            else targetDirections[i] = new(Rnd.Chance(0.5f) ? -1 : 1, Rnd.Random(0.4f));
        }
        if (!hasManyArrows && !Rnd.Chance(SquintChance)) targetDirections[1] = targetDirections[0];
        nextChangeTime = Time.Now + (hasManyArrows ? 0.25f : Rnd.Random(1f, 3f));
    }
}
