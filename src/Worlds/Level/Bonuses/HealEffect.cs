using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>
/// Bonus that gives the archer a healing ability to use later. The ability restores some health immediately, and the same amount at the
/// start of each of the archer's next few turns.
/// </summary>
public sealed class HealEffect(HealParams parameters) : BonusEffect, IAbility
{
    private Archer picker = null!;

    public override BonusIcon Icon => BonusIcon.Heal;

    public bool IsNeeded => picker.Health.Max - picker.Health.Current >= HealAmount;

    /// <summary>Health restored when the ability is used, and again at the start of each of the next few turns.</summary>
    private int HealAmount => (picker.Health.Max * parameters.HealFactor).Round();

    public override void Apply(Archer picker, uint boxId)
    {
        this.picker = picker;
        picker.AddAbility(this);
        OpponentTurnBudget.Current?.ExpectHealing(picker, HealAmount, CreatePostEffect());
    }

    public override Archer FindTarget(Archer picker) => picker;

    public void Activate()
    {
        picker.Notifier.RestoreHealth(HealAmount);
        picker.Notifier.AddPostEffect(CreatePostEffect());
    }

    private HealPostEffect CreatePostEffect() =>
        new(new(parameters.Duration, KeepType.Takable, Single: false, EffectSourceType.Bonus_Heal, HealAmount), HealAmount);
}
