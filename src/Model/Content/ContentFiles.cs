using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Ui;

namespace Kelthorn.Content;

/// <summary>
/// Maps each file in content/Settings and content/Config to its record type. An asterisk stands for any file name. No other file can be
/// read, so a path from a saved game, an event or another player can't do any harm.
/// </summary>
public static class ContentFiles
{
    private static readonly Dictionary<string, Type> records = new()
    {
        ["Settings/ClientSettings"] = typeof(ClientSettings),
        ["Settings/CipherSettings"] = typeof(CipherSettings),

        ["Settings/AI/BotDifficulties"] = typeof(BotDifficulties),
        ["Settings/AI/BotSettings"] = typeof(BotSettings),
        ["Settings/AI/AimPoints/Points"] = typeof(AimPoints),
        ["Settings/AI/AimCurves/*"] = typeof(CurveSettings),
        ["Settings/AI/FreezeCurves/Curves"] = typeof(CurveSettings),
        ["Settings/AI/Dispersions/*"] = typeof(DispersionSettings),
        ["Settings/AI/IncreaseAccuracy/*"] = typeof(DispersionSettings),
        ["Settings/AI/ArcDispersions/*"] = typeof(DispersionSettings),
        ["Settings/AI/AimSpeedChances/*"] = typeof(ChancesSettings),
        ["Settings/AI/PartChances/*"] = typeof(ChancesSettings),
        ["Settings/AI/RepeatPartChances/*"] = typeof(ChanceSettings),
        ["Settings/AI/RandomArrowChances/*"] = typeof(ChanceSettings),
        ["Settings/AI/PostEffectArrowsChances/*"] = typeof(ChanceSettings),
        ["Settings/AI/WindArrowsChances/*"] = typeof(ChanceSettings),
        ["Settings/AI/RandomDispersionChances/*"] = typeof(ChanceSettings),
        ["Settings/AI/IgnoreWindChances/*"] = typeof(ChanceSettings),
        ["Settings/AI/HeadForcedShotSettings/*"] = typeof(HeadForcedShotSettings),
        ["Settings/AI/ArcShotChances/*"] = typeof(PairFloatSettings),
        ["Settings/AI/AimTimings/*"] = typeof(PairFloatSettings),
        ["Settings/AI/ChangeArrowDelays/*"] = typeof(PairFloatSettings),
        ["Settings/AI/StartAimingDelays/*"] = typeof(PairFloatSettings),
        ["Settings/AI/FreezeAimDurationRatio"] = typeof(PairFloatSettings),
        ["Settings/AI/TeslaPostEffectAimTiming"] = typeof(PairFloatSettings),

        ["Settings/AI/AIChat/AIChatSettings"] = typeof(AIChatSettings),
        ["Settings/AI/AIChat/MessageChances/*"] = typeof(ChanceSettings),
        ["Settings/AI/AIChat/PreferencesChances"] = typeof(ChancesSettings),
        ["Settings/AI/AIChat/MessagePreferences/*"] = typeof(ChancesSettings),
        ["Settings/AI/AIChat/BotTurnChances"] = typeof(ChancesSettings),
        ["Settings/AI/AIChat/OpponentTurnChances"] = typeof(ChancesSettings),
        ["Settings/AI/AIChat/OpponentMessageReactions"] = typeof(ChancesMapSettings),
        ["Settings/AI/AIChat/EventReactions"] = typeof(ChancesMapSettings),
        ["Settings/AI/AIChat/ArrowTimings/*"] = typeof(PairFloatSettings),
        ["Settings/AI/AIChat/MessageReplyTimings/*"] = typeof(PairFloatSettings),
        ["Settings/AI/AIChat/RepeatMessageTimings/*"] = typeof(PairFloatSettings),
        ["Settings/AI/AIChat/BotTurnBeforeAimingTimings/*"] = typeof(PairFloatSettings),
        ["Settings/AI/AIChat/BotTurnAfterShotTimings/*"] = typeof(PairFloatSettings),
        ["Settings/AI/AIChat/OpponentTurnBeforeShotTimings/*"] = typeof(PairFloatSettings),
        ["Settings/AI/AIChat/OpponentTurnAfterShotTimings/*"] = typeof(PairFloatSettings),
        ["Settings/ChatSettings"] = typeof(ChatSettings),

        ["Settings/MatchMakingSettings"] = typeof(MatchMakingSettings),
        ["Settings/BotGeneratorSettings"] = typeof(BotGeneratorSettings),
        ["Settings/Round/LevelSettings"] = typeof(LevelSettings),
        ["Settings/Round/ObstaclesHierarchy"] = typeof(ObstacleHierarchy),
        ["Settings/Round/BlockListSettings"] = typeof(BlockListSettings),
        ["Settings/Arrow/LocalArrowSettings"] = typeof(LocalArrowSettings),
        ["Settings/GPCodes/*"] = typeof(GPSettings),

        ["Settings/Meta/Resources"] = typeof(ResourceSettings),
        ["Settings/Meta/Upgrades/UpgradeSettings"] = typeof(UpgradeSettings),
        ["Settings/Meta/Upgrades/*"] = typeof(UpgradeDataSettings),
        ["Settings/Meta/Upgrades/Stats/*"] = typeof(StatsUpgradeSettings),
        ["Settings/Meta/ArenaRewards/*"] = typeof(ArenaRewardSettings),
        ["Settings/Meta/OtherArena/-1"] = typeof(ArenaFriendSettings),
        ["Settings/Meta/OtherArena/*"] = typeof(ArenaRewardSettings),
        ["Settings/Meta/LevelZones/*"] = typeof(LevelZoneSettings),
        ["Settings/Meta/LevelProgressSettings"] = typeof(LevelProgressSettings),
        ["Settings/Meta/Quests/QuestSettings"] = typeof(QuestSettings),
        ["Settings/Meta/InGameEvents"] = typeof(InGameEventSettings),
        ["Settings/Meta/Events/*"] = typeof(ScheduleEventResourceSettings),
        ["Settings/BattlePass/BpMainSettings"] = typeof(BpMainSettings),
        ["Settings/BattlePass/Seasons/*"] = typeof(BpSeasonSettings),
        ["Settings/StartProfileSettings"] = typeof(StartProfileSettings),

        ["Settings/Meta/Gifts/GiftMainSettings"] = typeof(GiftMainSettings),
        ["Settings/Meta/Gifts/*"] = typeof(GiftSettings),
        ["Settings/Meta/Chests/ChestMainSettings"] = typeof(ChestMainSettings),
        ["Settings/Meta/Chests/*"] = typeof(ChestSettings),
        ["Settings/Meta/RewardADSPopupSettings/RewardADSPopupSettings"] = typeof(RewardADSPopupSettings),

        ["Settings/Meta/Customization/GenericCustomizationSettings"] = typeof(GenericCustomizationSettings),
        ["Settings/Meta/Customization/BowSettings"] = typeof(BowSettings),
        ["Settings/Meta/Customization/HatSettings"] = typeof(HatSettings),
        ["Settings/Meta/Customization/GlassesSettings"] = typeof(GlassesSettings),
        ["Settings/Meta/Customization/BeardSettings"] = typeof(BeardSettings),
        ["Settings/Meta/Customization/StickerSettings"] = typeof(StickerSettings),
        ["Settings/Meta/Customization/EmojiSettings"] = typeof(EmojiSettings),
        ["Settings/Meta/Customization/PhraseSettings"] = typeof(PhraseSettings),

        ["Settings/Meta/InGameCurrencyConverterSettings"] = typeof(InGameCurrencyConverterSettings),
        ["Settings/Offers/InGameOfferManagerSettings"] = typeof(InGameOfferManagerSettings),
        ["Settings/Shop/ShopSettings"] = typeof(ShopSettings),
        ["Settings/Shop/ShopSprites"] = typeof(ShopSprites),
        ["Settings/Shop/Sections/Chests/Section"] = typeof(ShopSection),
        ["Settings/Shop/Sections/Free/Section"] = typeof(ShopSection),
        ["Settings/Shop/Sections/Resources/Section"] = typeof(ShopSection),
        ["Settings/Shop/Sections/Looks/Section"] = typeof(ShopSection),
        ["Settings/Shop/Sections/Dust/Section"] = typeof(ShopSection),
        ["Settings/Shop/Sections/Coins/Section"] = typeof(ShopSection),
        ["Settings/Shop/Sections/Gems/Section"] = typeof(ShopSection),
        ["Settings/Shop/Sections/Chests/ChestSectionSettings"] = typeof(ChestSectionSettings),
        ["Settings/Shop/Sections/Free/FreeSectionSettings"] = typeof(FreeSectionSettings),
        ["Settings/Shop/Sections/Resources/ResourcesSectionSettings"] = typeof(ResourcesSectionSettings),
        ["Settings/Shop/Sections/Looks/CustomizationGemsSectionSettings"] = typeof(CustomizationGemsSectionSettings),
        ["Settings/Shop/Sections/Dust/CustomizationDustSectionSettings"] = typeof(CustomizationDustSectionSettings),
        ["Settings/Shop/Sections/Free/ArenaMultipliers/*"] = typeof(ArenaMultiplierSettings),

        ["Settings/OverlayPopupSettings"] = typeof(OverlayPopupSettings),
        ["Settings/SupportSettings"] = typeof(SupportSettings),
        ["Settings/CommonSafeAreaConfigs"] = typeof(CommonSafeAreaConfigs),
        ["Settings/TextStyles/*"] = typeof(TextStyleSettings),
        ["Settings/RarityColorsSettings"] = typeof(RarityColorsSettings),
        ["Settings/TopMainScreenSettings"] = typeof(TopMainScreenSettings),
        ["Settings/NewVersionRewardSettings"] = typeof(NewVersionRewardSettings),
        ["Settings/VersusScreenExtraRewardSettings"] = typeof(VersusScreenAdSettings),
        ["Settings/NotificationSettings"] = typeof(NotificationSettings),
        ["Settings/Video/GameVideoSettings"] = typeof(GameVideoSettings),

        ["Config/CloudConfig/Imported/Arrowheads"] = typeof(CloudArrowConfig),
        ["Config/CloudConfig/Imported/Upgrades"] = typeof(CloudUpgradeConfig),
        ["Config/CharParams/*"] = typeof(CharParams),
        ["Config/Bow/*"] = typeof(BowParams),
        ["Config/Shield/*"] = typeof(ShieldParams),
        ["Config/Quiver/1"] = typeof(QuiverParams),
        ["Config/Flag/*"] = typeof(FlagParams),
        ["Config/FlagData/FlagDataSample1"] = typeof(SampleFlag[]),
        ["Config/Meta/LevelExp"] = typeof(int[]),
        ["Config/Other/DmgFactors"] = typeof(PartStuff[]),
        ["Config/BonusParams/DealDamageToEnemy"] = typeof(DealDamageToEnemyParams),
        ["Config/BonusParams/Heal"] = typeof(HealParams),
        ["Config/BonusParams/CreateHealthHeart"] = typeof(CreateHealthHeartParams),
        ["Config/RoundConfigs/ObstacleTestScene/*"] = typeof(TestRoundParams),
        ["Config/RoundConfigs/Training/*"] = typeof(TestRoundParams),
        ["Config/RoundConfigs/Tutorial/*"] = typeof(TestRoundParams),
    };

    /// <summary>Returns the record type of a content file, or null if the file isn't allowed to be read.</summary>
    /// <param name="path">Path within the content folder, without the file extension.</param>
    public static Type? TypeOf(string path)
    {
        if (!path.All(c => char.IsAsciiLetterOrDigit(c) || c is '/' or '_' or '-')) return null;
        return records.GetValueOrDefault(path) ?? records.GetValueOrDefault($"{path[..(path.LastIndexOf('/') + 1)]}*");
    }
}
