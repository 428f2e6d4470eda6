using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Bonus that wounds the opponent, who then loses health at the start of their next few turns.</summary>
public sealed class DealDamageToEnemyEffect(DealDamageToEnemyParams parameters) : BonusEffect
{
    public override BonusIcon Icon => BonusIcon.Strike;

    public override void Apply(Archer picker, uint boxId)
    {
        foreach (var opponent in RoundController.I.GetArchers(picker.OpponentSide))
        {
            float damage = (opponent.Health.Max * parameters.DamageFactor).Round();
            opponent.Notifier.AddPostEffect(new DamagePostEffect(
                new(parameters.Duration, KeepType.Givable, Single: false, EffectSourceType.Bonus_Damage, damage), damage));
        }
    }

    public override Archer FindTarget(Archer picker) => RoundController.I.GetArcher(picker.OpponentSide, 0);
}
