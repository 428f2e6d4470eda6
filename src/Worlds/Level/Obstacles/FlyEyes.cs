using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Level;

/// <summary>Where a fly looks: after the one arrow that flies, to and fro after several, at whoever has just hit it, and else wherever it likes.</summary>
internal sealed class FlyEyes(Transform fly)
{
    /// <summary>How fast its eyes turn, in a second.</summary>
    private const float Pace = 9;

    private const float OffendedTime = 2, SquintChance = 0.2f;

    private readonly Vector2[] looks = [new(-1, 0), new(-1, 0)], goals = [new(-1, 0), new(-1, 0)];
    private float nextChange;

    /// <summary>From -1 to 1, as on the canvas.</summary>
    public SKPoint Left => new(looks[0].X, -looks[0].Y);

    /// <inheritdoc cref="Left"/>
    public SKPoint Right => new(looks[1].X, -looks[1].Y);

    /// <summary>It has been hit.</summary>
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
        for (int i = 0; i < goals.Length; i++) goals[i] = isBusy ? new(Rnd.Random(1f), Rnd.Random(1f)) : new(Rnd.Chance(0.5f) ? -1 : 1, Rnd.Random(0.4f));
        if (!isBusy && !Rnd.Chance(SquintChance)) goals[1] = goals[0];
        nextChange = Time.Now + (isBusy ? 0.25f : Rnd.Random(1f, 3f));
    }
}
