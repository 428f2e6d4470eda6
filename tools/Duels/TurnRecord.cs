using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>What happened in one turn of a simulated battle.</summary>
/// <param name="Shooter">Side of the archer whose turn it was.</param>
/// <param name="Arrow">Kind of arrow, or null if the archer didn't shoot.</param>
/// <param name="Angle">Angle of the shot, in degrees above straight ahead.</param>
/// <param name="Damage">Health that the opponent lost during the turn, including the shield.</param>
/// <param name="Health">Health that the opponent had left, without the shield.</param>
/// <param name="End">Seconds from the beginning of the battle to the end of the turn.</param>
internal sealed record TurnRecord(Side Shooter, ArrowheadType? Arrow, int Angle, float Damage, float Health, float End)
{
    public bool IsHit => Damage > 0;

    public override string ToString()
    {
        string shot = Arrow is null ? "no shot" : $"{Arrow} at {Angle}°";
        return $"{End,7:0.00} s  {Shooter,-5}  {shot,-14}{(IsHit ? $"hits for {Damage}, {Health} left" : "misses")}";
    }
}
