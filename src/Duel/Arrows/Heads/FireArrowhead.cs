using Kelthorn.App;
using Kelthorn.Battle;

namespace Kelthorn.Arrows;

/// <summary>Makes no wound: it sets on fire what it hits, and from the ground its flames walk both ways. A shield only smoulders.</summary>
public sealed class FireArrowhead : Arrowhead
{
    private readonly FirePostEffect burning;
    private readonly int spreads;

    public FireArrowhead(ArrowController arrow, float bowDamage, ArrowheadParams numbers) : base(arrow)
    {
        var fire = (Fire)numbers.Other;
        float bite = BaseDamage(numbers, bowDamage) * fire.PostDamageRate / fire.PostDur;
        burning = new(new(fire.PostDur, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, bite), bite);
        spreads = fire.Spreads;
    }

    public override ArrowheadType Type => ArrowheadType.Fire;

    public override float GetShieldLoss(float damage) => 1;

    protected override float OnHit(HitInfo info, IDamageReceiver receiver)
    {
        bool isStopped = info.Type == HitSurfaceType.Resistant;
        SoundManager.PlaySound(isStopped ? "FireArrowHit" : "ArrowHit", info.Point);
        if (isStopped && info.IsLevel) SpreadController.Spawn(SpreadKind.Fire).Setup(info.Point, info.Normal, spreads, burning, DamageKind.Fire);
        return receiver.TakeHit(default, isStopped ? Push(info, DamageKind.Fire) : default, Arrow, burning);
    }
}
