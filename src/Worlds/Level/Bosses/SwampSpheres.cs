using System.Numerics;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>
/// Boss of the swamp world. Every second turn, it launches a sphere at the archer whose turn it is. Spheres that fly in an arc do damage,
/// and those on a wavy path poison the archer.
/// </summary>
public sealed class SwampSpheres : Boss
{
    private const int PoisonTurns = 2;

    /// <summary>
    /// Flight speed of the spheres, as a fraction of the path per second. Slow enough for the archer to burst them with an arrow.
    /// </summary>
    private const float FlightSpeed = 0.2f;

    /// <summary>Damage per sphere, as a fraction of the archer's maximum health.</summary>
    private const float DamageFraction = 0.12f;

    private static readonly Vector2 startPosition = new(0, LevelTemplates.SubPlatformHeight);

    private int turns;

    public override void OnTurnPassed()
    {
        if (++turns % 2 != 0) return;
        var shooter = RoundController.I.GetCurrentArcher();
        var sphere = SwampSphere.Create(Transform, startPosition);

        bool inWaves = turns % 4 == 0;
        if (inWaves)
        {
            sphere.LaunchWave(new ArcherStatNumModifier(PoisonTurns), shooter, FlightSpeed, amplitude: 1.6f, phaseSpeed: 7);
        }
        else
        {
            float height = shooter.Side == Side.Left ? -5 : 5; // bends the path upwards
            sphere.LaunchArc(new ArcherStatBaseModifier(DamageFraction * shooter.Health.Max), shooter, FlightSpeed, height);
        }
    }
}
