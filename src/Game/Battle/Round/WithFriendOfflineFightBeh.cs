/*
 * Begins the round as master with untimed turns, and adds nothing of its own at the finish.
 */
namespace Kelthorn.Battle;

/// <summary>Two players at one machine.</summary>
public sealed class WithFriendOfflineFightBeh(IRoundController round) : FightBeh(round)
{
    public override bool UsesTurnTimer => false;

    public override void Run() => Round.Begin(isMaster: true);

    public override void Finish(Archer? winner) { }
}
