using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Serialization;

namespace Kelthorn.Multiplayer;

/// <summary>Validates status effects reported by the opponent's client.</summary>
internal static class EffectCheck
{
    /// <summary>Returns whether an arrow or a bonus can cause a status effect with these properties.</summary>
    /// <param name="stuff">Properties of the effect. If they describe no effect, the result is true.</param>
    /// <param name="subData">Serialized data that depends on the kind of effect.</param>
    /// <exception cref="BadRecordException"><paramref name="subData"/> isn't valid for this kind of effect.</exception>
    public static bool IsPossible(PostEffectStuff stuff, byte[]? subData) => stuff.SourceType == EffectSourceType.None
        || (!stuff.Single && stuff.Duration >= 0 && RemoteOpponent.IsValidDamage(stuff.Damage) && stuff.SourceType switch
        {
            EffectSourceType.Arrow_Fire =>
                AnyLevel<Fire>(fire => stuff.Duration <= fire.PostDur) && RemoteOpponent.IsValidDamage(Read<Damage>(subData).Base),
            EffectSourceType.Arrow_Acid =>
                AnyLevel<Acid>(acid => stuff.Duration <= acid.PostEffectDuration) && RemoteOpponent.IsValidDamage(Read<Damage>(subData).Base),
            EffectSourceType.Arrow_Ice =>
                Read<FreezeContainer>(subData) is var tremor && AnyLevel<Ice>(ice => stuff.Duration <= ice.PostDur && ice.Tremor == tremor),
            EffectSourceType.Arrow_Tesla =>
                Read<ElectroContainer>(subData) is var strokes
                && AnyLevel<Tesla>(tesla => stuff.Duration <= tesla.PostDur && tesla.ShockInterval == strokes),
            EffectSourceType.Bonus_Damage =>
                stuff.Duration <= GetBonus<DealDamageToEnemyParams>(BonusEffectType.DealDamageToEnemy).Duration
                && RemoteOpponent.IsValidDamage(Read<Damage>(subData).Base),
            EffectSourceType.Bonus_Heal =>
                stuff.Duration <= GetBonus<HealParams>(BonusEffectType.Heal).Duration && RemoteOpponent.IsValidDamage(Read<float>(subData)),
            _ => false,
        });

    /// <summary>
    /// Returns whether any level of any arrow type has parameters of type <typeparamref name="T"/> that meet a condition.
    /// </summary>
    private static bool AnyLevel<T>(Func<T, bool> matches) => ConfigProvider.GetCloudArrowConfig().ArrowTypes
        .SelectMany(static type => type.ArrowLevels)
        .Any(level => level.ArrowheadParams?.Other is T parameters && matches(parameters));

    private static T GetBonus<T>(BonusEffectType kind) => (T)ConfigProvider.GetBonusParams(kind)!;

    private static T Read<T>(byte[]? data) where T : notnull => (data ?? []).FromBytes<T>();
}
