using Kelthorn.Battle;

namespace Kelthorn.Multiplayer;

/// <summary>A doll: it never shoots, but what has befallen it acts on it.</summary>
public sealed class PlainBotBehavior(ArcherAIController controller) : BotBehavior(controller)
{
    public override void StartTurn() => Archer.BeginPostEffectsTurn();

    public override void OnPostEffectEnd()
    {
        if (Archer.Revived) Archer.ClearRevivedEffects();
    }
}
