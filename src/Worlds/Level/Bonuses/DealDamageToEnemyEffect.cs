using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Wounds the opponent, who then loses health at the start of their next turns.</summary>
public sealed class DealDamageToEnemyEffect(DealDamageToEnemyParams numbers) : BonusEffect
{
    public override BonusSign Sign => BonusSign.Strike;

    public override void Apply(Archer picker, uint boxId)
    {
        foreach (var rival in RoundController.I.GetArchers(picker.OpponentSide))
        {
            float damage = (rival.Health.Max * numbers.DamageFactor).Round();
            rival.Notifier.AddPostEffect(new DamagePostEffect(
                new(numbers.Duration, KeepType.Givable, Single: false, EffectSourceType.Bonus_Damage, damage), damage));
        }
    }

    public override Archer FindTarget(Archer picker) => RoundController.I.GetArcher(picker.OpponentSide, 0);
}
