/*
 * Begins the round as master with timed turns, and adds nothing of its own at the finish.
 */
namespace Kelthorn.Battle;

/// <summary>The tutorial's battles against a doll.</summary>
public sealed class DollFightBeh(IRoundController round) : FightBeh(round)
{
    public override bool UsesTurnTimer => true;

    public override void Run() => Round.Begin(isMaster: true);

    public override void Finish(Archer? winner) { }
}
