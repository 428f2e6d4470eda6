using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Content;

/// <summary>
/// Provides the game's configs, which contain balance values, and its text files. All callers share the same immutable records.
/// </summary>
public static class ConfigProvider
{
    /// <summary>Source that the files are read from. Tests can replace it.</summary>
    public static IConfigSource Source { get; set; } = new ResourcesConfigProvider(LookContent.Root);

    public static CloudArrowConfig GetCloudArrowConfig() => Source.Get<CloudArrowConfig>("CloudConfig/Imported/Arrowheads");

    public static CloudUpgradeConfig GetCloudUpgradeConfig() => Source.Get<CloudUpgradeConfig>("CloudConfig/Imported/Upgrades");

    public static CharParams GetCharParams(int level) => Source.Get<CharParams>($"CharParams/{level}");

    public static BowParams GetBowParams(int level) => Source.Get<BowParams>($"Bow/{level}");

    public static ShieldParams GetShieldParams(int level) => Source.Get<ShieldParams>($"Shield/{level}");

    /// <summary>Returns the quiver parameters, which are the same for all levels.</summary>
    public static QuiverParams GetQuiverParams(int level) => Source.Get<QuiverParams>("Quiver/1");

    public static FlagParams GetFlagParams(int level) => Source.Get<FlagParams>($"Flag/{level}");

    /// <summary>Returns the sample flags included with the game. Used for bots, and for players whose own flag isn't available.</summary>
    public static IReadOnlyList<SampleFlag> GetSampleFlags() => Source.Get<SampleFlag[]>("FlagData/FlagDataSample1");

    /// <summary>Returns the damage multiplier for each body part.</summary>
    public static IReadOnlyList<PartStuff> GetDamageFactors() => Source.Get<PartStuff[]>("Other/DmgFactors");

    /// <summary>
    /// Returns the experience needed to reach each player level from the previous one. The number of entries is the maximum player level.
    /// </summary>
    public static IReadOnlyList<int> GetLevelExp() => Source.Get<int[]>("Meta/LevelExp");

    /// <summary>
    /// Returns the parameters of a bonus effect, or null if it has none. The record type depends on the effect, for example <see
    /// cref="HealParams"/>.
    /// </summary>
    public static object? GetBonusParams(BonusEffectType kind) => kind switch
    {
        BonusEffectType.DealDamageToEnemy => Source.Get<DealDamageToEnemyParams>($"BonusParams/{kind}"),
        BonusEffectType.Heal => Source.Get<HealParams>($"BonusParams/{kind}"),
        BonusEffectType.CreateHealthHeart => Source.Get<CreateHealthHeartParams>($"BonusParams/{kind}"),
        BonusEffectType.Equality => null,
        _ => throw new UnsupportedValueException(kind),
    };

    public static TestRoundParams GetObstacleTestRoundParams(World world) => Source.Get<TestRoundParams>($"RoundConfigs/ObstacleTestScene/{world}");

    public static TestRoundParams GetTrainingRoundParams(string name) => Source.Get<TestRoundParams>($"RoundConfigs/Training/{name}");

    public static TestRoundParams GetTutorialRoundParams(int step) => Source.Get<TestRoundParams>($"RoundConfigs/Tutorial/TutorialBattleStep{step}");

    public static string[] GetBotNames() => Source.GetText("Config/Bot/Names.txt").Split('\n');

    public static string GetLocalizationTable(LangType language) => Source.GetText($"Localization/Localization_table - {language}.csv");

    /// <summary>Returns a dictionary from each type of arrow card to the arrow type that it upgrades.</summary>
    public static Dictionary<ResourceType, ArrowheadType> GetArrowTypeByUpgradeResource() =>
        GetCloudArrowConfig().ArrowTypes.GroupBy(a => a.UpgradeResource).ToDictionary(group => group.Key, group => group.Last().ArrowType);

    /// <summary>Returns a dictionary from each type of upgrade card to the item that it upgrades. Arrow cards aren't included.</summary>
    public static Dictionary<ResourceType, UpgradeItemType> GetResourceItemModel() =>
        Enum.GetValues<UpgradeItemType>().Where(item => item != UpgradeItemType.Arrows)
            .ToDictionary(item => SettingsProvider.GetUpgradeDataSettings(item).Resources[0]);
}
