using System.Numerics;
using Kelthorn.Battle;

namespace Kelthorn.Level;

/// <summary>Every second turn a sphere rises out of the swamp and flies at whoever begins his turn: now in an arc, now in waves; it wounds, or it poisons.</summary>
public sealed class SwampSpheres : Boss
{
    private const int PoisonTurns = 2;

    /// <summary>Part of the way in a second: he has time to burst it.</summary>
    private const float FlightSpeed = 0.2f;

    private const float DamagePart = 0.12f;

    private static readonly Vector2 birthplace = new(0, LevelTemplates.Foot);

    private int turns;

    public override void OnTurnPassed()
    {
        if (++turns % 2 != 0) return;
        var shooter = RoundController.I.GetCurrentArcher();
        bool inWaves = turns % 4 == 0;
        var sphere = SwampSphere.Create(Transform, birthplace);
        if (inWaves) sphere.LaunchWave(new ArcherStatNumModifier(PoisonTurns), shooter, FlightSpeed, 1.6f, 7);
        else sphere.LaunchArc(new ArcherStatBaseModifier(DamagePart * shooter.Health.Max), shooter, FlightSpeed, shooter.Side == Side.Left ? -5 : 5);
    }
}
