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

/// <summary>
/// Provides the game's settings. Each file is read on first use. After that, all callers share the same immutable record.
/// </summary>
public static class SettingsProvider
{
    /// <summary>Source that settings are read from. Tests can replace it.</summary>
    public static ISettingsSource Source { get; set; } = new ResourcesSettingsProvider(LookContent.Root);

    /// <summary>
    /// Loaders for the settings and configs needed first at start-up, by the player's profile and the earliest popups. Loading one record
    /// of each type is enough, because other records of the same type then load much faster.
    /// </summary>
    private static readonly Func<object?>[] firstLoaders =
    [
        GetOverlayPopupSettings, GetClientSettings, GetCipherSettings, ConfigProvider.GetCloudArrowConfig, GetStartProfileSettings, GetBowSettings,
        GetStickerSettings, () => ConfigProvider.GetCharParams(1), () => ConfigProvider.GetQuiverParams(1),
    ];

    /// <summary>Loaders for the other settings and configs needed by start-up and the home page.</summary>
    private static readonly Func<object?>[] startLoaders =
    [
        GetHatSettings, GetGlassesSettings, GetBeardSettings, GetEmojiSettings, GetPhraseSettings,
        GetMatchMakingSettings, GetGiftMainSettings, () => GetGiftSettings(GiftType.Gift1), GetChestMainSettings,
        () => GetChestSettings(ChestType.Chest1), () => GetBpMainSettings().GetSeasonAt(TimeManager.Now), GetSupportSettings, GetVersusScreenAdSettings,
        () => ConfigProvider.GetBowParams(1), () => ConfigProvider.GetShieldParams(1), () => GetTextStyleSettings(chinese: false),
        () => GetArenaRewardSettings(1), GetLevelProgressSettings, GetGenericCustomizationSettings, GetTopMainScreenSettings, GetInGameEventSettings,
        GetInGameOfferManagerSettings, GetInGameCurrencyConverterSettings,
        () => GetShopSettings().Sections.Count(static section => section.SectionName.Length > 0),
        GetChestSectionSettings, GetFreeSectionSettings, GetQuestSettings,
    ];

    /// <summary>
    /// Loaders for the settings and configs that would otherwise delay the first battle. Loading one record of each type is enough, because
    /// other records of the same type then load much faster.
    /// </summary>
    private static readonly Func<object?>[] battleLoaders =
    [
        GetBotGeneratorSettings, GetObstacleHierarchy, GetLevelSettings, GetBotSettings, GetBotDifficulties, GetFreezeCurves, GetAimPoints,
        () => GetAimSpeedChances(1), () => GetDispersions(1), () => GetRepeatPartChances(1), () => GetPartChances(1), () => GetArcShotChances(1),
        () => GetHeadForcedShotSettings(1), () => GetAimCurves(BotSpeedLevel.Slow), () => GetAimTimings(BotSpeedLevel.Slow), ConfigProvider.GetDamageFactors,
    ];

    private static readonly Lazy<Task> battleLoading = new(static () => Task.Run(static () => Parallel.ForEach(battleLoaders, static get => get())));

    /// <summary>Starts loading the battle settings in the background. Call this as soon as a battle is likely.</summary>
    public static void PrepareBattle() => _ = battleLoading.Value;

    /// <summary>Loads the settings for start-up and the home page in the background, while the loading page is visible.</summary>
    public static Task Prepare() => Task.Run(() =>
    {
        GetRarityColorsSettings().DefineTextStyles();
        Parallel.ForEach(firstLoaders, static get => get());
        Parallel.ForEach(startLoaders, static get => get());
    });

    // How bots aim and shoot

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

    // How bots chat. The speed is the name of a BotSpeedLevel.

    public static AIChatSettings GetAIChatSettings() => Need<AIChatSettings>("AI/AIChat/AIChatSettings");

    public static ChanceSettings GetMessageChances(int behaviour) => Need<ChanceSettings>($"AI/AIChat/MessageChances/{behaviour}");

    public static ChancesSettings GetPreferencesChances() => Need<ChancesSettings>("AI/AIChat/PreferencesChances");

    public static ChancesSettings GetMessagePreferences(string preference) => Need<ChancesSettings>($"AI/AIChat/MessagePreferences/{preference}");

    public static PairFloatSettings GetArrowTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/ArrowTimings/{speed}");

    public static PairFloatSettings GetMessageReplyTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/MessageReplyTimings/{speed}");

    public static PairFloatSettings GetBotTurnBeforeAimingTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/BotTurnBeforeAimingTimings/{speed}");

    public static PairFloatSettings GetBotTurnAfterShotTimings(string speed) => Need<PairFloatSettings>($"AI/AIChat/BotTurnAfterShotTimings/{speed}");

    public static PairFloatSettings GetOpponentTurnBeforeShotTimings(string speed) =>
        Need<PairFloatSettings>($"AI/AIChat/OpponentTurnBeforeShotTimings/{speed}");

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

    /// <summary>Returns the key codes and axis numbers for a type of gamepad.</summary>
    public static GPSettings GetGPSettings(GamepadType type) =>
        Enum.IsDefined(type) ? Need<GPSettings>($"GPCodes/{type}") : throw new UnsupportedValueException(type);

    // Progress and rewards

    public static UpgradeDataSettings GetUpgradeDataSettings(UpgradeItemType item) => Need<UpgradeDataSettings>($"Meta/Upgrades/{item}");

    public static UpgradeSettings GetUpgradeSettings() => Need<UpgradeSettings>("Meta/Upgrades/UpgradeSettings");

    public static StatsUpgradeSettings GetStatsUpgradeSettings(string stat) => Need<StatsUpgradeSettings>($"Meta/Upgrades/Stats/{stat}");

    public static ArenaRewardSettings GetArenaRewardSettings(int arena) => Need<ArenaRewardSettings>($"Meta/ArenaRewards/{Math.Max(arena, 1)}");

    /// <summary>
    /// Returns the settings of the training arena, or <see cref="ArenaFriendSettings"/> for battles between two players on one computer.
    /// </summary>
    /// <param name="arena">0 for the training arena, or -1 for two players on one computer.</param>
    public static ArenaRewardSettings GetOtherArenaSettings(int arena)
    {
        // Some languages use a different minus sign, which wouldn't match the file name of arena -1.
        string path = string.Create(CultureInfo.InvariantCulture, $"Meta/OtherArena/{arena}");
        return Need<ArenaRewardSettings>(path);
    }

    public static LevelZoneSettings GetLevelZoneSettings(int zone) => Need<LevelZoneSettings>($"Meta/LevelZones/{zone}");

    public static LevelProgressSettings GetLevelProgressSettings() => Need<LevelProgressSettings>("Meta/LevelProgressSettings");

    public static ResourceSettings GetResourceSettings() => Need<ResourceSettings>("Meta/Resources");

    public static RewardADSPopupSettings GetRewardAdsPopupSettings() => Need<RewardADSPopupSettings>("Meta/RewardADSPopupSettings/RewardADSPopupSettings");

    public static InGameEventSettings GetInGameEventSettings() => Need<InGameEventSettings>("Meta/InGameEvents");

    /// <summary>
    /// Returns the settings of a reward calendar, or null if it doesn't exist. The path may come from a saved game or an event.
    /// </summary>
    public static ScheduleEventResourceSettings? GetScheduleEventResourceSettings(string path) => Source.Get<ScheduleEventResourceSettings>(path);

    /// <summary>Returns the settings of a gift, or null if it doesn't exist. The name may come from a saved game.</summary>
    public static GiftSettings? GetGiftSettings(string name) => Source.Get<GiftSettings>($"Meta/Gifts/{name}");

    public static GiftSettings GetGiftSettings(GiftType type) => Need<GiftSettings>($"Meta/Gifts/{type}");

    public static GiftMainSettings GetGiftMainSettings() => Need<GiftMainSettings>("Meta/Gifts/GiftMainSettings");

    public static ChestMainSettings GetChestMainSettings() => Need<ChestMainSettings>("Meta/Chests/ChestMainSettings");

    /// <summary>Returns the settings of a chest, or null if the game has no chest of this type.</summary>
    public static ChestSettings? GetChestSettings(ChestType type) => GetChestMainSettings().GetChestSettings(type);

    public static QuestSettings GetQuestSettings() => Need<QuestSettings>("Meta/Quests/QuestSettings");

    public static BpMainSettings GetBpMainSettings() => Need<BpMainSettings>("BattlePass/BpMainSettings");

    public static StartProfileSettings GetStartProfileSettings() => Need<StartProfileSettings>("StartProfileSettings");

    public static NewVersionRewardSettings GetNewVersionRewardSettings() => Need<NewVersionRewardSettings>("NewVersionRewardSettings");

    // Customisation items

    public static GenericCustomizationSettings GetGenericCustomizationSettings() =>
        Need<GenericCustomizationSettings>("Meta/Customization/GenericCustomizationSettings");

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

    public static ArenaMultiplierSettings GetArenaMultiplierSettings(int arena) =>
        Need<ArenaMultiplierSettings>($"Shop/Sections/Free/ArenaMultipliers/{arena}");

    public static InGameOfferManagerSettings GetInGameOfferManagerSettings() => Need<InGameOfferManagerSettings>("Offers/InGameOfferManagerSettings");

    public static InGameCurrencyConverterSettings GetInGameCurrencyConverterSettings() =>
        Need<InGameCurrencyConverterSettings>("Meta/InGameCurrencyConverterSettings");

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

    /// <summary>
    /// Returns the default client settings included with the game. <see cref="ClientSettings.Current"/> also applies the settings stored on
    /// this computer.
    /// </summary>
    internal static ClientSettings GetClientSettings() => Need<ClientSettings>("ClientSettings");

    public static CipherSettings GetCipherSettings() => Need<CipherSettings>("CipherSettings");

    // Upgrade cards

    /// <summary>Returns the arrow type that an upgrade card belongs to, or None if the resource isn't an arrow card.</summary>
    public static ArrowheadType GetArrowTypeOfResourceType(ResourceType resource) =>
        ConfigProvider.GetCloudArrowConfig().ArrowTypes.FirstOrDefault(a => a.UpgradeResource == resource)?.ArrowType ?? ArrowheadType.None;

    /// <summary>
    /// Returns the item that an upgrade card belongs to, or null for arrow cards and for resources that aren't upgrade cards.
    /// </summary>
    public static UpgradeItemType? GetUpgradeItemTypeOfResourceType(ResourceType resource) =>
        GetUpgradeSettings().NonArrowUpgrades.FirstOrDefault(u => u.Resources[0] == resource)?.Type;

    /// <summary>
    /// Returns a settings record that must exist. Throws a <see cref="ContentException"/> if its file is missing or contains another record
    /// type.
    /// </summary>
    internal static T Need<T>(string path) where T : SettingsRecord =>
        Source.Get<T>(path) ?? throw new ContentException($"Settings/{path}.json", 0, $"is missing or doesn't contain {typeof(T).Name}");
}
