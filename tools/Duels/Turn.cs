using Kelthorn.Arrows;
using Kelthorn.Battle;

namespace Kelthorn.Tools.Duels;

/// <summary>What came of one turn.</summary>
/// <param name="Arrow">Nothing if he let the turn pass.</param>
/// <param name="Angle">Of the shot, in degrees above straight ahead.</param>
/// <param name="Damage">What the rival has lost of health and shield until the turn passed.</param>
/// <param name="Health">That the rival has left, without his shield.</param>
/// <param name="End">Seconds since the battle began.</param>
internal sealed record Turn(Side Shooter, ArrowheadType? Arrow, int Angle, float Damage, float Health, float End)
{
    public bool IsHit => Damage > 0;

    public override string ToString() => $"{End,7:0.00} s  {Shooter,-5}  {(Arrow is null ? "no shot" : $"{Arrow} at {Angle}°"),-14}{(IsHit ? $"hits for {Damage}, {Health} left" : "misses")}";
}
