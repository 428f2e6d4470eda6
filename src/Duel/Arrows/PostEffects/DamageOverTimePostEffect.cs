using Kelthorn.Battle;
using Kelthorn.Serialization;

namespace Kelthorn.Arrows;

/// <summary>
/// Base class for status effects that do damage when they are added and at the start of the archer's turns. If the archer was hit during
/// the opponent's turn, their next turn starts without damage.
/// </summary>
/// <param name="stuff">Data that all status effects have.</param>
/// <param name="damage">Damage to do each time.</param>
public abstract class DamageOverTimePostEffect(PostEffectStuff stuff, float damage) : PostEffect(stuff)
{
    private bool skipsNextTurn;

    protected DamageOverTimePostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<Damage>().Base) { }

    protected float Damage => damage;

    protected override ReduceType ReduceType => ReduceType.OnDuration;

    public override byte[] GetSubData() => new Damage(damage).ToBytes();

    protected abstract void ApplyDamage();

    protected override void OnAdded()
    {
        skipsNextTurn = RoundController.I.GetCurrentArcher() != Archer;
        Act(ApplyDamage, holdsTurn: false);
    }

    protected override void OnTurnBeginHook()
    {
        if (!skipsNextTurn) Act(ApplyDamage, holdsTurn: true);
    }

    protected override void OnTurnEndHook() => skipsNextTurn = false;
}
