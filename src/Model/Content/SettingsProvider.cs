using System.Globalization;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Content;

/// <summary>All settings of the game. A file is read when it is first asked for; after that all get the same record, which never changes.</summary>
public static class SettingsProvider
{
    /// <summary>A test can put its own here.</summary>
    public static ISettingsSource Source { get; set; } = new ResourcesSettingsProvider(LookContent.Root);

    /// <summary>What the first popups and the player's record are made of: start-up waits for that before all else. The first record of a kind takes much longer than later ones.</summary>
    private static readonly Func<object?>[] preloaded =
    [
        GetOverlayPopupSettings, GetClientSettings, GetCipherSettings, ConfigProvider.GetCloudArrowConfig, GetStartProfileSettings, GetBowSettings, GetStickerSettings,
        () => ConfigProvider.GetCharParams(1), () => ConfigProvider.GetQuiverParams(1),
    ];

    /// <summary>What start-up and the first page need after it.</summary>
    private static readonly Func<object?>[] neededAtStart =
    [
        GetHatSettings, GetGlassesSettings, GetBeardSettings, GetEmojiSettings, GetPhraseSettings,
        GetMatchMakingSettings, GetGiftMainSettings, () => GetGiftSettings(GiftType.Gift1), GetChestMainSettings,
        () => GetChestSettings(ChestType.Chest1), () => GetBpMainSettings().GetSeasonAt(TimeManager.Now), GetSupportSettings, GetVersusScreenAdSettings,
        () => ConfigProvider.GetBowParams(1), () => ConfigProvider.GetShieldParams(1), () => GetTextStyleSettings(chinese: false), () => GetArenaRewardSettings(1),
        GetLevelProgressSettings, GetGenericCustomizationSettings, GetTopMainScreenSettings, GetInGameEventSettings,
        GetInGameOfferManagerSettings, GetInGameCurrencyConverterSettings, () => GetShopSettings().Sections.Count(static section => section.SectionName.Length > 0),
        GetChestSectionSettings, GetFreeSectionSettings, GetQuestSettings,
    ];

    /// <summary>What the first battle would else read while it begins: one record of each kind.</summary>
    private static readonly Func<object?>[] neededInBattle =
    [
        GetBotGeneratorSettings, GetObstacleHierarchy, GetLevelSettings, GetBotSettings, GetBotDifficulties, GetFreezeCurves, GetAimPoints,
        () => GetAimSpeedChances(1), () => GetDispersions(1), () => GetRepeatPartChances(1), () => GetPartChances(1), () => GetArcShotChances(1),
        () => GetHeadForcedShotSettings(1), () => GetAimCurves(BotSpeedLevel.Slow), () => GetAimTimings(BotSpeedLevel.Slow), ConfigProvider.GetDamageFactors,
    ];

    private static readonly Lazy<Task> battle = new(static () => Task.Run(static () => Parallel.ForEach(neededInBattle, static get => get())));

    /// <summary>Reads on other threads what a battle needs, as soon as one is likely.</summary>
    public static void PrepareBattle() => _ = battle.Value;

    /// <summary>Reads on other threads what the start-up needs, while the loading page shows.</summary>
    public static Task Prepare() => Task.Run(() =>
    {
        GetRarityColorsSettings().DefineTextStyles();
        Parallel.ForEach(preloaded, static get => get());
        Parallel.ForEach(neededAtStart, static get => get());
    });

    // Aiming and shooting of bots

    public static BotDifficulties GetBotDifficulties() => Need<BotDifficulties>("AI/BotDifficulties");

    public static CurveSettings GetAimCurves(BotSpeedLevel speed) => Need<CurveSettings>($"AI/AimCurves/{speed}");

    public static CurveSettings GetFreezeCurves() => Need<CurveSettings>("AI/FreezeCurves/Curves");

    public static DispersionSettings GetDispersions(int difficulty) => Need<DispersionSettings>($"AI/Dispersions/{difficulty}");

    public static DispersionSettings GetIncreaseAccuracy(int difficulty) => Need<DispersionSettings>($"AI/IncreaseAccuracy/{difficulty}");

    public static DispersionSettings GetArcDispersions(int difficulty) => Need<DispersionSettings>($"AI/ArcDispersions/{difficulty}");

    public static ChancesSettings GetAimSpeedChances(int difficulty) => Need<ChancesSettings>($"AI/AimSpeedChances/{difficulty}");

    public static ChancesSettings GetPartChances(int difficulty) => Need<ChancesSettings>($"AI/PartChances/{difficulty}");

    public static PairFloatSettings GetAimTimings(BotSpeedLevel speed) => Need<PairFloatSettings>($"AI/AimTimings/{speed}");

    public static PairFloatSettings GetChangeArrowDelays(BotSpeedLevel speed) => Need<PairFloatSettings>($"AI/ChangeArrowDelays/{speed}");

    public static PairFloatSettings GetStartAimingDelays(BotSpeedLevel speed) => Need<PairFloatSettings>($"AI/StartAimingDelays/{speed}");

    public static HeadForcedShotSettings GetHeadForcedShotSettings(int difficulty) => Need<HeadForcedShotSettings>($"AI/HeadForcedShotSettings/{difficulty}");

    public static ChanceSettings GetRepeatPartChances(int difficulty) => Need<ChanceSettings>($"AI/RepeatPartChances/{difficulty}");

    public static BotSettings GetBotSettings() => Need<BotSettings>("AI/BotSettings");

    public static ChanceSettings GetRandomArrowChances(int difficulty) => Need<ChanceSettings>($"AI/RandomArrowChances/{difficulty}");

    public static ChanceSettings GetPostEffectArrowsChances(int difficulty) => Need<ChanceSettings>($"AI/PostEffectArrowsChances/{difficulty}");

    public static ChanceSettings GetWindArrowsChances(int difficulty) => Need<ChanceSettings>($"AI/WindArrowsChances/{difficulty}");

    public static PairFloatSettings GetArcShotChances(int difficulty) => Need<PairFloatSettings>($"AI/ArcShotChances/{difficulty}");

    public static ChanceSettings GetRandomDispersionChances(int difficulty) => Need<ChanceSettings>($"AI/RandomDispersionChances/{difficulty}");

    public static ChanceSettings GetIgnoreWindChances(int difficulty) => Need<ChanceSettings>($"AI/IgnoreWindChances/{difficulty}");

    public static AimPoints GetAimPoints() => Need<AimPoints>("AI/AimPoints/Points");

    public static PairFloatSettings GetFreezeAimDurationRatio() => Need<PairFloatSettings>("AI/FreezeAimDurationRatio");

    public static PairFloatSettings GetTeslaPostEffectAimTiming() => Need<PairFloatSettings>("AI/TeslaPostEffectAimTiming");

    public static BotGeneratorSettings GetBotGeneratorSettings() => Need<BotGeneratorSettings>("BotGeneratorSettings");

    // Chat of bots; timings by the name of a BotSpeedLevel

    public static AIChatSettings GetAIChatSettings() => Need<AIChatSettings>("AI/AIChat/AIChatSettings");

    public static ChanceSettings GetMessageChances(int behaviour) => Need<ChanceSettings>($"AI/AIChat/MessageChances/{behaviour}");

    public static ChancesSettings GetPreferencesChances() => Need<ChancesSettings>("AI/AIChat/PreferencesChances");

    public static ChancesSettings GetMessagePreferences(string preference) => Need<ChancesSettings>($"AI/AIChat/MessagePreferences/{preference}");

    public static PairFloatSettings GetArrowTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/ArrowTimings/{speed}");

    public static PairFloatSettings GetMessageReplyTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/MessageReplyTimings/{speed}");

    public static PairFloatSettings GetBotTurnBeforeAimingTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/BotTurnBeforeAimingTimings/{speed}");

    public static PairFloatSettings GetBotTurnAfterShotTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/BotTurnAfterShotTimings/{speed}");

    public static PairFloatSettings GetOpponentTurnBeforeShotTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/OpponentTurnBeforeShotTimings/{speed}");

    public static PairFloatSettings GetOpponentTurnAfterShotTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/OpponentTurnAfterShotTimings/{speed}");

    public static ChancesSettings GetBotTurnChances() => Need<ChancesSettings>("AI/AIChat/BotTurnChances");

    public static ChancesSettings GetOpponentTurnChances() => Need<ChancesSettings>("AI/AIChat/OpponentTurnChances");

    public static PairFloatSettings GetRepeatMessageTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/RepeatMessageTimings/{speed}");

    public static ChancesMapSettings GetOpponentMessageReactions() => Need<ChancesMapSettings>("AI/AIChat/OpponentMessageReactions");

    public static ChancesMapSettings GetEventReactions() => Need<ChancesMapSettings>("AI/AIChat/EventReactions");

    public static ChatSettings GetChatSettings() => Need<ChatSettings>("ChatSettings");

    // Battle, level and matchmaking

    public static ObstacleHierarchy GetObstacleHierarchy() => Need<ObstacleHierarchy>("Round/ObstaclesHierarchy");

    public static LevelSettings GetLevelSettings() => Need<LevelSettings>("Round/LevelSettings");

    public static BlockListSettings GetBlockListSettings() => Need<BlockListSettings>("Round/BlockListSettings");

    public static MatchMakingSettings GetMatchMakingSettings() => Need<MatchMakingSettings>("MatchMakingSettings");

    public static LocalArrowSettings GetLocalArrowSettings() => Need<LocalArrowSettings>("Arrow/LocalArrowSettings");

    /// <summary>How a kind of game pad numbers its buttons and sticks.</summary>
    public static GPSettings GetGPSettings(GamepadType type) =>
        Enum.IsDefined(type) ? Need<GPSettings>($"GPCodes/{type}") : throw new UnsupportedValueException(type);

    // Progress and rewards

    public static UpgradeDataSettings GetUpgradeDataSettings(UpgradeItemType item) => Need<UpgradeDataSettings>($"Meta/Upgrades/{item}");

    public static UpgradeSettings GetUpgradeSettings() => Need<UpgradeSettings>("Meta/Upgrades/UpgradeSettings");

    public static StatsUpgradeSettings GetStatsUpgradeSettings(string stat) => Need<StatsUpgradeSettings>($"Meta/Upgrades/Stats/{stat}");

    public static ArenaRewardSettings GetArenaRewardSettings(int arena) => Need<ArenaRewardSettings>($"Meta/ArenaRewards/{Math.Max(arena, 1)}");

    /// <param name="arena">0 for the training arena, -1 for two players at one machine, which has <see cref="ArenaFriendSettings"/>.</param>
    public static ArenaRewardSettings GetOtherArenaSettings(int arena) =>
        Need<ArenaRewardSettings>(string.Create(CultureInfo.InvariantCulture, $"Meta/OtherArena/{arena}")); // some are below 0, and not every language writes the minus of the files

    public static LevelZoneSettings GetLevelZoneSettings(int zone) => Need<LevelZoneSettings>($"Meta/LevelZones/{zone}");

    public static LevelProgressSettings GetLevelProgressSettings() => Need<LevelProgressSettings>("Meta/LevelProgressSettings");

    public static ResourceSettings GetResourceSettings() => Need<ResourceSettings>("Meta/Resources");

    public static RewardADSPopupSettings GetRewardAdsPopupSettings() => Need<RewardADSPopupSettings>("Meta/RewardADSPopupSettings/RewardADSPopupSettings");

    public static InGameEventSettings GetInGameEventSettings() => Need<InGameEventSettings>("Meta/InGameEvents");

    /// <summary>Nothing for a path that a saved game or an event has made up.</summary>
    public static ScheduleEventResourceSettings? GetScheduleEventResourceSettings(string path) => Source.Get<ScheduleEventResourceSettings>(path);

    /// <summary>Nothing for a name that a saved game has made up.</summary>
    public static GiftSettings? GetGiftSettings(string name) => Source.Get<GiftSettings>($"Meta/Gifts/{name}");

    public static GiftSettings GetGiftSettings(GiftType type) => Need<GiftSettings>($"Meta/Gifts/{type}");

    public static GiftMainSettings GetGiftMainSettings() => Need<GiftMainSettings>("Meta/Gifts/GiftMainSettings");

    public static ChestMainSettings GetChestMainSettings() => Need<ChestMainSettings>("Meta/Chests/ChestMainSettings");

    /// <summary>Nothing for a chest that isn't in the game.</summary>
    public static ChestSettings? GetChestSettings(ChestType type) => GetChestMainSettings().GetChestSettings(type);

    public static QuestSettings GetQuestSettings() => Need<QuestSettings>("Meta/Quests/QuestSettings");

    public static BpMainSettings GetBpMainSettings() => Need<BpMainSettings>("BattlePass/BpMainSettings");

    public static StartProfileSettings GetStartProfileSettings() => Need<StartProfileSettings>("StartProfileSettings");

    public static NewVersionRewardSettings GetNewVersionRewardSettings() => Need<NewVersionRewardSettings>("NewVersionRewardSettings");

    // Things to wear and to say

    public static GenericCustomizationSettings GetGenericCustomizationSettings() => Need<GenericCustomizationSettings>("Meta/Customization/GenericCustomizationSettings");

    public static BowSettings GetBowSettings() => Need<BowSettings>("Meta/Customization/BowSettings");

    public static HatSettings GetHatSettings() => Need<HatSettings>("Meta/Customization/HatSettings");

    public static GlassesSettings GetGlassesSettings() => Need<GlassesSettings>("Meta/Customization/GlassesSettings");

    public static BeardSettings GetBeardSettings() => Need<BeardSettings>("Meta/Customization/BeardSettings");

    public static StickerSettings GetStickerSettings() => Need<StickerSettings>("Meta/Customization/StickerSettings");

    public static EmojiSettings GetEmojiSettings() => Need<EmojiSettings>("Meta/Customization/EmojiSettings");

    public static PhraseSettings GetPhraseSettings() => Need<PhraseSettings>("Meta/Customization/PhraseSettings");

    // Shop

    public static ShopSettings GetShopSettings() => Need<ShopSettings>("Shop/ShopSettings");

    public static ChestSectionSettings GetChestSectionSettings() => Need<ChestSectionSettings>("Shop/Sections/Chests/ChestSectionSettings");

    public static FreeSectionSettings GetFreeSectionSettings() => Need<FreeSectionSettings>("Shop/Sections/Free/FreeSectionSettings");

    public static ArenaMultiplierSettings GetArenaMultiplierSettings(int arena) => Need<ArenaMultiplierSettings>($"Shop/Sections/Free/ArenaMultipliers/{arena}");

    public static InGameOfferManagerSettings GetInGameOfferManagerSettings() => Need<InGameOfferManagerSettings>("Offers/InGameOfferManagerSettings");

    public static InGameCurrencyConverterSettings GetInGameCurrencyConverterSettings() => Need<InGameCurrencyConverterSettings>("Meta/InGameCurrencyConverterSettings");

    // Menus, popups and services

    public static OverlayPopupSettings GetOverlayPopupSettings() => Need<OverlayPopupSettings>("OverlayPopupSettings");

    public static SupportSettings GetSupportSettings() => Need<SupportSettings>("SupportSettings");

    public static CommonSafeAreaConfigs GetCommonSafeAreaConfigs() => Need<CommonSafeAreaConfigs>("CommonSafeAreaConfigs");

    public static TextStyleSettings GetTextStyleSettings(bool chinese) => Need<TextStyleSettings>(chinese ? "TextStyles/Chinese" : "TextStyles/Default");

    public static TopMainScreenSettings GetTopMainScreenSettings() => Need<TopMainScreenSettings>("TopMainScreenSettings");

    public static VersusScreenAdSettings GetVersusScreenAdSettings() => Need<VersusScreenAdSettings>("VersusScreenExtraRewardSettings");

    public static RarityColorsSettings GetRarityColorsSettings() => Need<RarityColorsSettings>("RarityColorsSettings");

    public static NotificationSettings GetNotificationSettings() => Need<NotificationSettings>("NotificationSettings");

    public static GameVideoSettings GetGameVideoSettings() => Need<GameVideoSettings>("Video/GameVideoSettings");

    /// <summary>For the machine's own settings beside them see <see cref="ClientSettings.Current"/>.</summary>
    internal static ClientSettings GetClientSettings() => Need<ClientSettings>("ClientSettings");

    public static CipherSettings GetCipherSettings() => Need<CipherSettings>("CipherSettings");

    // Looked up the other way round

    /// <summary>The arrow that a card improves, or None.</summary>
    public static ArrowheadType GetArrowTypeOfResourceType(ResourceType resource) =>
        ConfigProvider.GetCloudArrowConfig().ArrowTypes.FirstOrDefault(a => a.UpgradeResource == resource)?.ArrowType ?? ArrowheadType.None;

    /// <summary>What else a card improves; nothing if it is for an arrow or for nothing.</summary>
    public static UpgradeItemType? GetUpgradeItemTypeOfResourceType(ResourceType resource) =>
        GetUpgradeSettings().NonArrowUpgrades.FirstOrDefault(u => u.Resources[0] == resource)?.Type;

    /// <summary>A file that belongs to the game.</summary>
    internal static T Need<T>(string path) where T : SettingsRecord =>
        Source.Get<T>(path) ?? throw new ContentException($"Settings/{path}.json", 0, $"is missing or holds no {typeof(T).Name}");
}
