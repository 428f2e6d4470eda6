namespace Kelthorn.Battle;

/// <summary>Practice against a doll that has the player's own defence.</summary>
public sealed class TrainingFightBeh(IRoundController round) : FightBeh(round)
{
    public override bool UsesTurnTimer => false;

    public override void Run() => Round.Begin(isMaster: true);

    public override void Finish(Archer? winner) { }
}
