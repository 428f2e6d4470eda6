using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Look;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>A healing that its owner uses when he likes: some health at once, and as much again in his next turns.</summary>
public sealed class HealEffect(HealParams numbers) : BonusEffect, IAbility
{
    private Archer picker = null!;

    public override BonusSign Sign => BonusSign.Heal;

    public bool IsNeeded => picker.Health.Max - picker.Health.Current >= Health;

    private int Health => (picker.Health.Max * numbers.HealFactor).Round();

    public override void Apply(Archer picker, uint boxId)
    {
        this.picker = picker;
        picker.AddAbility(this);
        OpponentTurnBudget.Current?.ExpectHealing(picker, Health, CreatePostEffect());
    }

    public override Archer FindTarget(Archer picker) => picker;

    public void Activate()
    {
        picker.Notifier.RestoreHealth(Health);
        picker.Notifier.AddPostEffect(CreatePostEffect());
    }

    private HealPostEffect CreatePostEffect() => new(new(numbers.Duration, KeepType.Takable, Single: false, EffectSourceType.Bonus_Heal, Health), Health);
}
