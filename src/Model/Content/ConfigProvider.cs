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

/// <summary>The numbers of the game's balance, and the plain texts that come with it. All records are shared and never change.</summary>
public static class ConfigProvider
{
    /// <summary>A test can put its own here.</summary>
    public static IConfigSource Source { get; set; } = new ResourcesConfigProvider(LookContent.Root);

    public static CloudArrowConfig GetCloudArrowConfig() => Source.Get<CloudArrowConfig>("CloudConfig/Imported/Arrowheads");

    public static CloudUpgradeConfig GetCloudUpgradeConfig() => Source.Get<CloudUpgradeConfig>("CloudConfig/Imported/Upgrades");

    public static CharParams GetCharParams(int level) => Source.Get<CharParams>($"CharParams/{level}");

    public static BowParams GetBowParams(int level) => Source.Get<BowParams>($"Bow/{level}");

    public static ShieldParams GetShieldParams(int level) => Source.Get<ShieldParams>($"Shield/{level}");

    /// <summary>All levels have the same quiver.</summary>
    public static QuiverParams GetQuiverParams(int level) => Source.Get<QuiverParams>("Quiver/1");

    public static FlagParams GetFlagParams(int level) => Source.Get<FlagParams>($"Flag/{level}");

    /// <summary>Flags for rivals, where no server has any.</summary>
    public static IReadOnlyList<SampleFlag> GetSampleFlags() => Source.Get<SampleFlag[]>("FlagData/FlagDataSample1");

    public static IReadOnlyList<PartStuff> GetDamageFactors() => Source.Get<PartStuff[]>("Other/DmgFactors");

    /// <summary>Experience that each level of the player asks for; there are no more levels than numbers.</summary>
    public static IReadOnlyList<int> GetLevelExp() => Source.Get<int[]>("Meta/LevelExp");

    /// <summary><see cref="DealDamageToEnemyParams"/>, <see cref="HealParams"/>, <see cref="CreateHealthHeartParams"/>, or nothing for an effect that needs no numbers.</summary>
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

    /// <summary>Which arrow a card improves.</summary>
    public static Dictionary<ResourceType, ArrowheadType> GetArrowTypeByUpgradeResource() =>
        GetCloudArrowConfig().ArrowTypes.GroupBy(a => a.UpgradeResource).ToDictionary(same => same.Key, same => same.Last().ArrowType);

    /// <summary>What else a card improves.</summary>
    public static Dictionary<ResourceType, UpgradeItemType> GetResourceItemModel() =>
        Enum.GetValues<UpgradeItemType>().Where(item => item != UpgradeItemType.Arrows)
            .ToDictionary(item => SettingsProvider.GetUpgradeDataSettings(item).Resources[0]);
}
