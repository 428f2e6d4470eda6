using Kelthorn.Battle;
using Kelthorn.Serialization;

namespace Kelthorn.Arrows;

/// <summary>Bites as soon as it comes, and then at the beginning of its archer's turns; but not of the one right after the rival's shot that brought it.</summary>
/// <param name="stuff">What all effects have.</param>
/// <param name="damage">Of each bite.</param>
public abstract class BitingPostEffect(PostEffectStuff stuff, float damage) : PostEffect(stuff)
{
    private bool hasJustBitten;

    protected BitingPostEffect(PostEffectStuff stuff, byte[] subData) : this(stuff, subData.FromBytes<Damage>().Base) { }

    protected float Damage => damage;

    protected override ReduceType ReduceType => ReduceType.OnDuration;

    public override byte[] GetSubData() => new Damage(damage).ToBytes();

    protected abstract void Bite();

    protected override void OnAdded()
    {
        hasJustBitten = RoundController.I.GetCurrentArcher() != Archer;
        Act(Bite, holdsTurn: false);
    }

    protected override void OnTurnBeginHook()
    {
        if (!hasJustBitten) Act(Bite, holdsTurn: true);
    }

    protected override void OnTurnEndHook() => hasJustBitten = false;
}
