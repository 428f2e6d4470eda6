/*
 * Gives PostEffectStuff a one-byte SourceType, so an effect's cause travels with its duration and
 * damage.
 */
namespace Kelthorn.Arrows;

/// <summary>Causes of status effects.</summary>
public enum EffectSourceType : byte
{
    None = 0,
    Arrow_Fire = 1,
    Arrow_Ice = 2,
    Arrow_Tesla = 3,
    Arrow_Acid = 4,
    Base_SwampPoison = 5,
    Bonus_Damage = 6,
    Bonus_Heal = 7,
}
