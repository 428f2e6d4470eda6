using System.Numerics;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>
/// Boss of the jungle world: floating spheres in front of the right archer. Each one contains some of the archer's health, which is lost
/// when an arrow hits the sphere.
/// </summary>
public sealed class HealthSpheres : Boss
{
    /// <summary>Health in each sphere, as a fraction of the archer's maximum health.</summary>
    private const float HealthFraction = 0.15f;

    /// <summary>Positions of the spheres relative to the archer, in world units.</summary>
    private static readonly Vector2[] offsets = [new(-2.6f, 1.2f), new(-3.4f, 2.9f), new(-2.4f, 4.4f)];

    public override void Activate()
    {
        var archer = RoundController.I.GetArcher(Side.Right, 0);
        foreach (var offset in offsets) HealthSphere.Create(Transform, archer.Body.Position + offset, archer, HealthFraction * archer.Health.Max);
    }

    public override void OnTurnPassed() { }
}
