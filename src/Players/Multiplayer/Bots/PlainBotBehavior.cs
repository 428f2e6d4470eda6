using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>Behaviour of the training dummy. It never shoots, but status effects act on it as usual.</summary>
public sealed class PlainBotBehavior(ArcherAIController controller) : BotBehavior(controller)
{
    public override void StartTurn() => Archer.BeginPostEffectsTurn();

    public override void OnPostEffectEnd()
    {
        if (Archer.Revived) Archer.ClearRevivedEffects();
    }
}
