using System.Text.Json.Serialization;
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
/// Source-generated JSON metadata for the record types in <see cref="ContentFiles"/>. Without it, start-up would spend most of its time on
/// reflection. Record types that aren't listed here can still be read, but more slowly.
/// </summary>
/// <remarks>
/// If a file omits an optional property, the generated code overwrites the property's initial value with null or 0. Put default values into
/// the getter instead: <c>get =&gt; field ?? []</c>.
/// </remarks>
[JsonSourceGenerationOptions(GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(ClientSettings))]
[JsonSerializable(typeof(CipherSettings))]
[JsonSerializable(typeof(BotDifficulties))]
[JsonSerializable(typeof(BotSettings))]
[JsonSerializable(typeof(AimPoints))]
[JsonSerializable(typeof(CurveSettings))]
[JsonSerializable(typeof(DispersionSettings))]
[JsonSerializable(typeof(ChancesSettings))]
[JsonSerializable(typeof(ChanceSettings))]
[JsonSerializable(typeof(HeadForcedShotSettings))]
[JsonSerializable(typeof(PairFloatSettings))]
[JsonSerializable(typeof(AIChatSettings))]
[JsonSerializable(typeof(ChancesMapSettings))]
[JsonSerializable(typeof(ChatSettings))]
[JsonSerializable(typeof(MatchMakingSettings))]
[JsonSerializable(typeof(BotGeneratorSettings))]
[JsonSerializable(typeof(LevelSettings))]
[JsonSerializable(typeof(ObstacleHierarchy))]
[JsonSerializable(typeof(BlockListSettings))]
[JsonSerializable(typeof(LocalArrowSettings))]
[JsonSerializable(typeof(GPSettings))]
[JsonSerializable(typeof(ResourceSettings))]
[JsonSerializable(typeof(UpgradeSettings))]
[JsonSerializable(typeof(UpgradeDataSettings))]
[JsonSerializable(typeof(StatsUpgradeSettings))]
[JsonSerializable(typeof(ArenaRewardSettings))]
[JsonSerializable(typeof(ArenaFriendSettings))]
[JsonSerializable(typeof(LevelZoneSettings))]
[JsonSerializable(typeof(LevelProgressSettings))]
[JsonSerializable(typeof(QuestSettings))]
[JsonSerializable(typeof(InGameEventSettings))]
[JsonSerializable(typeof(ScheduleEventResourceSettings))]
[JsonSerializable(typeof(BpMainSettings))]
[JsonSerializable(typeof(BpSeasonSettings))]
[JsonSerializable(typeof(StartProfileSettings))]
[JsonSerializable(typeof(GiftMainSettings))]
[JsonSerializable(typeof(GiftSettings))]
[JsonSerializable(typeof(ChestMainSettings))]
[JsonSerializable(typeof(ChestSettings))]
[JsonSerializable(typeof(RewardADSPopupSettings))]
[JsonSerializable(typeof(GenericCustomizationSettings))]
[JsonSerializable(typeof(BowSettings))]
[JsonSerializable(typeof(HatSettings))]
[JsonSerializable(typeof(GlassesSettings))]
[JsonSerializable(typeof(BeardSettings))]
[JsonSerializable(typeof(StickerSettings))]
[JsonSerializable(typeof(EmojiSettings))]
[JsonSerializable(typeof(PhraseSettings))]
[JsonSerializable(typeof(InGameCurrencyConverterSettings))]
[JsonSerializable(typeof(InGameOfferManagerSettings))]
[JsonSerializable(typeof(ShopSettings))]
[JsonSerializable(typeof(ShopSprites))]
[JsonSerializable(typeof(ShopSection))]
[JsonSerializable(typeof(ChestSectionSettings))]
[JsonSerializable(typeof(FreeSectionSettings))]
[JsonSerializable(typeof(ResourcesSectionSettings))]
[JsonSerializable(typeof(CustomizationGemsSectionSettings))]
[JsonSerializable(typeof(CustomizationDustSectionSettings))]
[JsonSerializable(typeof(ArenaMultiplierSettings))]
[JsonSerializable(typeof(OverlayPopupSettings))]
[JsonSerializable(typeof(SupportSettings))]
[JsonSerializable(typeof(CommonSafeAreaConfigs))]
[JsonSerializable(typeof(TextStyleSettings))]
[JsonSerializable(typeof(RarityColorsSettings))]
[JsonSerializable(typeof(TopMainScreenSettings))]
[JsonSerializable(typeof(NewVersionRewardSettings))]
[JsonSerializable(typeof(VersusScreenAdSettings))]
[JsonSerializable(typeof(NotificationSettings))]
[JsonSerializable(typeof(GameVideoSettings))]
[JsonSerializable(typeof(CloudArrowConfig))]
[JsonSerializable(typeof(CloudUpgradeConfig))]
[JsonSerializable(typeof(CharParams))]
[JsonSerializable(typeof(BowParams))]
[JsonSerializable(typeof(ShieldParams))]
[JsonSerializable(typeof(QuiverParams))]
[JsonSerializable(typeof(FlagParams))]
[JsonSerializable(typeof(SampleFlag[]))]
[JsonSerializable(typeof(int[]))]
[JsonSerializable(typeof(PartStuff[]))]
[JsonSerializable(typeof(DealDamageToEnemyParams))]
[JsonSerializable(typeof(HealParams))]
[JsonSerializable(typeof(CreateHealthHeartParams))]
[JsonSerializable(typeof(TestRoundParams))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Empty>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Fire>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Cluster>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Bomb>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Ice>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Tesla>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Arc>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Sword>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Laser>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Shard>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Acid>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Vampire>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Dispel>))]
[JsonSerializable(typeof(CloudArrowLevelConverter.ArrowLevelDto<Ghost>))]
internal sealed partial class ContentRecords : JsonSerializerContext;
