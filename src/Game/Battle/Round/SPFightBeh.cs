namespace Kelthorn.Battle;

/// <summary>Against a bot: looks and counts like a battle against another player.</summary>
public sealed class SPFightBeh(IRoundController round) : FightBeh(round)
{
    public override bool UsesTurnTimer => true;

    public override void Run() => Round.Begin(isMaster: true);

    public override void Finish(Archer? winner) { }
}
