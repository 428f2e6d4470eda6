using System.Numerics;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>The right archer's health is easier to hit than he is: some of it floats before him.</summary>
public sealed class HealthSpheres : Boss
{
    private const float HealthFraction = 0.15f;

    private static readonly Vector2[] places = [new(-2.6f, 1.2f), new(-3.4f, 2.9f), new(-2.4f, 4.4f)];

    public override void Activate()
    {
        var archer = RoundController.I.GetArcher(Side.Right, 0);
        foreach (var place in places) HealthSphere.Create(Transform, archer.Body.Position + place, archer, HealthFraction * archer.Health.Max);
    }

    public override void OnTurnPassed() { }
}
