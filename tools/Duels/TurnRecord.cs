using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>Shot and outcome of one turn in a simulated battle.</summary>
/// <param name="Shooter">Side of the archer whose turn it was.</param>
/// <param name="Arrow">Type of arrow that was shot, or null if the archer didn't shoot.</param>
/// <param name="Angle">Angle of the shot above the horizontal, in degrees.</param>
/// <param name="Damage">Damage to the opponent and their shield during the turn.</param>
/// <param name="Health">The opponent's remaining health, not counting the shield.</param>
/// <param name="End">When the turn ended, in seconds since the start of the battle.</param>
internal sealed record TurnRecord(Side Shooter, ArrowheadType? Arrow, int Angle, float Damage, float Health, float End)
{
    public bool IsHit => Damage > 0;

    public override string ToString()
    {
        string shot = Arrow is null ? "no shot" : $"{Arrow} at {Angle}°";
        return $"{End,7:0.00} s  {Shooter,-5}  {shot,-14}{(IsHit ? $"hits for {Damage}, {Health} left" : "misses")}";
    }
}
