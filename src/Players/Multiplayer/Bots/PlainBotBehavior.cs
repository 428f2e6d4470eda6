using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>Behaviour of the training dummy. The dummy never shoots, but status effects still apply to it every turn.</summary>
public sealed class PlainBotBehavior(ArcherAIController controller) : BotBehavior(controller)
{
    public override void StartTurn() => Archer.BeginPostEffectsTurn();

    public override void OnPostEffectEnd()
    {
        if (Archer.Revived) Archer.ClearRevivedEffects();
    }
}
