using Kelthorn.Battle;
using Kelthorn.Serialization;

namespace Kelthorn.Arrows;

/// <summary>
/// Base class for status effects that deal damage when they are added and at the start of the archer's turns. If an effect is added during
/// the opponent's turn, the archer's next turn starts without damage.
/// </summary>
/// <param name="stuff">Data common to all status effects.</param>
/// <param name="damage">Damage to deal each time.</param>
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
