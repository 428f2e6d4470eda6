using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Level;
using Kelthorn.Serialization;

namespace Kelthorn.Multiplayer;

/// <summary>Whether an effect that another player's game tells of is one that arrows, bonuses and obstacles leave.</summary>
internal static class EffectCheck
{
    /// <param name="stuff">Also that of no effect at all.</param>
    /// <param name="subData">The effect's own record.</param>
    /// <exception cref="BadRecordException">That is no record of such an effect.</exception>
    public static bool IsKnown(PostEffectStuff stuff, byte[]? subData) => stuff.SourceType == EffectSourceType.None
        || (!stuff.Single && stuff.Duration >= 0 && RemoteOpponent.CanHurt(stuff.Damage) && stuff.SourceType switch
        {
            EffectSourceType.Arrow_Fire => AnyLevel<Fire>(fire => stuff.Duration <= fire.PostDur) && RemoteOpponent.CanHurt(Read<Damage>(subData).Base),
            EffectSourceType.Arrow_Acid => AnyLevel<Acid>(acid => stuff.Duration <= acid.PostEffectDuration) && RemoteOpponent.CanHurt(Read<Damage>(subData).Base),
            EffectSourceType.Arrow_Ice => Read<FreezeContainer>(subData) is var tremor && AnyLevel<Ice>(ice => stuff.Duration <= ice.PostDur && ice.Tremor == tremor),
            EffectSourceType.Arrow_Tesla => Read<ElectroContainer>(subData) is var strokes && AnyLevel<Tesla>(tesla => stuff.Duration <= tesla.PostDur && tesla.Strokes == strokes),
            EffectSourceType.Bonus_Damage => stuff.Duration <= Bonus<DealDamageToEnemyParams>(BonusEffectType.DealDamageToEnemy).Duration && RemoteOpponent.CanHurt(Read<Damage>(subData).Base),
            EffectSourceType.Bonus_Heal => stuff.Duration <= Bonus<HealParams>(BonusEffectType.Heal).Duration && RemoteOpponent.CanHurt(Read<float>(subData)),
            _ => false,
        });

    private static bool AnyLevel<T>(Func<T, bool> suits) =>
        ConfigProvider.GetCloudArrowConfig().ArrowTypes.SelectMany(static type => type.ArrowLevels).Any(level => level.ArrowheadParams?.Other is T numbers && suits(numbers));

    private static T Bonus<T>(BonusEffectType kind) => (T)ConfigProvider.GetBonusParams(kind)!;

    private static T Read<T>(byte[]? data) where T : notnull => (data ?? []).FromBytes<T>();
}
