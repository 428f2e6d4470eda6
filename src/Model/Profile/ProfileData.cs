using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Menus;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using Kelthorn.Shop;
using Kelthorn.Texts;
using Morvek.Common;
using PolyType;
using SkiaSharp;

namespace Kelthorn.Profile;

/// <summary>
/// Everything that is saved about a player. <see cref="ProfileManager"/> holds the current profile and most operations on it.
/// <see cref="DateTime.MinValue"/> stands for "never". Members that start as <c>null!</c> are set when the profile is filled or repaired,
/// so they are never null in the current profile.
/// </summary>
public sealed partial class ProfileData
{
    public const int GiftSlotCount = 4;

    /// <summary>Number of recent battle results that are saved.</summary>
    public const int WinResultCount = 3;

    [PropertyShape] private bool _isNoInterAds;
    [PropertyShape] private int _pointsELO;

    /// <summary>The flag's image, painted on a background thread because that takes longer than a frame.</summary>
    [PropertyShape(Ignore = true)] private Task<SKImage>? flagRawTexture;

    /// <summary>The flag's image in its saved form, encoded on a background thread because that takes longer than a frame.</summary>
    [PropertyShape(Ignore = true)] private Task<byte[]> flagTexture = Task.FromResult<byte[]>(null!);

    // Identity

    /// <summary>Whether the profile has been filled with a player's data.</summary>
    public bool IsInited { get; set; }

    /// <summary>Version of the profile's data format, see <see cref="ProfileMigrator"/>.</summary>
    public int ProfileVersion { get; set; }

    public string PlayerName { get; set; } = "";

    /// <summary>Unique ID of the profile, the same on every machine.</summary>
    public string PlayerUUID { get; set; } = null!;

    /// <summary>ID of the account that stores the profile's cloud copy, or null if there is none.</summary>
    public string? PlayerId { get; set; }

    /// <summary>When the profile was created, in UTC.</summary>
    public DateTime CreatedUser { get; set; }

    /// <summary>When the profile was last saved, in UTC.</summary>
    public DateTime SaveTime { get; set; }

    /// <summary><see cref="SaveTime"/> of the cloud copy that this machine last read or wrote.</summary>
    public DateTime CopyTime { get; set; }

    /// <summary>Play history, which shows whether this profile continues another one.</summary>
    public Lineage Lineage { get; set; } = new();

    // Settings and general state

    public LangType Lang { get; set; }

    public int TargetFPS { get; set; } = 60;

    public bool HideStrengthInfo { get; set; }

    public bool IsTutorCompleted { get; set; }

    public int CurrentTutorStep { get; set; }

    public bool IsStartResourcesReceived { get; set; }

    /// <summary>Whether the player has opened the page for rating the game. If so, they are never asked again.</summary>
    public bool RatingPopupApply { get; set; }

    /// <summary>Number of times that the player has been asked to rate the game.</summary>
    public int RatingPopupShown { get; set; }

    /// <summary>Numbers of the loading hints in shuffled order, followed by the index of the next one.</summary>
    public int[]? HintStack { get; set; }

    /// <summary>Version of the game in which the player last opened the menus.</summary>
    public string LastAppVersion { get; set; } = "";

    /// <summary>Whether the game has been updated and the player hasn't taken the reward for the update yet.</summary>
    public bool IsNewVersion { get; set; }

    /// <summary>Hours added to the game's launch time, for testing.</summary>
    public float ExtraTime { get; set; }

    // Progress

    public int PlayerLevel { get; set; } = 1;

    /// <summary>Total experience that the player has ever gained.</summary>
    public int PlayerExp { get; set; }

    /// <summary>Highest level whose reward the player has claimed.</summary>
    public int PlayerLevelReward { get; set; } = 1;

    public int NumOfPlayedBattles { get; set; }

    public int NumOfWonBattle { get; set; }

    /// <summary>Results of the last battles, newest last. True is a victory.</summary>
    public bool[] WinResults { get; set; } = new bool[WinResultCount];

    /// <summary>
    /// Whether a battle has begun and its result hasn't been applied yet. If this is still set at start-up, the game was closed during a
    /// battle.
    /// </summary>
    public bool BattleInProgress { get; set; }

    /// <summary>Number of complaints about the player, indexed by <see cref="ComplaintType"/>.</summary>
    public int[] Complaints { get; set; } = new int[Enum.GetValues<ComplaintType>().Length];

    public List<int> OpenedArenas { get; set; } = [1];

    /// <summary>Unlocked arenas that the player hasn't looked at yet.</summary>
    public List<int> NewArenas { get; set; } = [];

    public List<World> OpenedMaps { get; set; } = [];

    // Equipment and resources

    public int BowLevel { get; set; } = 1;

    public int ShieldLevel { get; set; } = 1;

    public int FlagLevel { get; set; } = 1;

    public int HeartLevel { get; set; } = 1;

    public int QuiverLevel { get; set; } = 1;

    public int ForceLevel { get; set; } = 1;

    /// <summary>Level of each arrow. Arrows that the player doesn't own are missing or have level 0.</summary>
    public Dictionary<ArrowheadType, int> ArrowLevels { get; set; } = [];

    public List<QuiverSlotsData> QuiverSlots { get; set; } = [];

    public Dictionary<ResourceType, int> ResourcesValue { get; set; } = [];

    /// <summary><see cref="FlagRawTexture"/> in its saved form. The getter waits until the image has been encoded.</summary>
    public byte[] FlagTexture
    {
        get => flagTexture.Result;
        set => (flagTexture, flagRawTexture) = (Task.FromResult(value), null);
    }

    public List<StickerPositionData> StickerPositions { get; set; } = [];

    // Gifts

    /// <summary>Contents of the player's gift slots.</summary>
    public GiftParams[] GiftParams { get; set; } = new GiftParams[GiftSlotCount];

    /// <summary>Gifts that the player has won but that haven't been moved to a gift slot yet, oldest first.</summary>
    public List<NewGiftData> NewGifts { get; set; } = [];

    /// <summary>Counters that guarantee a rare item after a series of unlucky draws, indexed by <see cref="PityType"/>.</summary>
    public PityTimerData[] PityTimersData { get; set; } = [];

    /// <summary>Order of the gift stacks (groups of gifts to win), as indices into <see cref="GiftMainSettings.GiftStacks"/>.</summary>
    public int[] GiftStackOrder { get; set; } = null!;

    /// <summary>Order of the gifts in the current stack, as indices into this stack.</summary>
    public List<int> GiftOrder { get; set; } = null!;

    /// <summary>Index of the next gift in <see cref="GiftOrder"/>.</summary>
    public int NextGiftNum { get; set; }

    /// <summary>Index of the current gift stack in <see cref="GiftStackOrder"/>.</summary>
    public int GiftStackNum { get; set; }

    /// <summary>Amounts on the cards of future gifts, drawn in advance. Keyed by the gift's name and indexed by rarity.</summary>
    public Dictionary<string, GiftResValueStack[]> GiftResPregeneratedStack { get; set; } = [];

    /// <summary>Like <see cref="GiftResPregeneratedStack"/>, but for the additional cards that players get for watching adverts.</summary>
    public Dictionary<string, GiftResValueStack[]> GiftResPregeneratedStackForADS { get; set; } = [];

    /// <summary>Rarities of the next cards that players get for watching adverts.</summary>
    public List<RarityType> OrderCardADSinGift { get; set; } = [];

    /// <summary>Number of adverts that the player can still watch to shorten a gift's timer.</summary>
    public int CurGiftRewardedVideoCount { get; set; }

    /// <summary>When <see cref="CurGiftRewardedVideoCount"/> was last restored.</summary>
    public DateTime GiftRewardedVideoLastReset { get; set; }

    /// <summary>Number of adverts that the player can still watch to add a card to a gift.</summary>
    public int CurGiftRewardedVideoCountCardADS { get; set; }

    /// <summary>When <see cref="CurGiftRewardedVideoCountCardADS"/> was last restored.</summary>
    public DateTime GiftRewardedVideoLastResetCardADS { get; set; }

    /// <summary>When <see cref="CurRoyalGiftAmount"/> was last restored.</summary>
    public DateTime RoyalQuestLastReset { get; set; }

    /// <summary>Number of royal gifts that the player can still win before the next reset.</summary>
    public int CurRoyalGiftAmount { get; set; }

    /// <summary>Progress towards the next royal gift.</summary>
    public int CurRoyalGiftProgress { get; set; }

    // Free rewards on the home page

    /// <summary>Number of rewards that the player has received for watching adverts since the last reset.</summary>
    public int CurrentProgressRewardADS { get; set; }

    /// <summary>Whether the player has ever taken the free reward, which needs no advert.</summary>
    public bool TakeNoADSFreeReward { get; set; }

    /// <summary>When the player received the first reward for an advert since the last reset.</summary>
    public DateTime RewardADSLatsReset { get; set; }

    /// <summary>When the player last took the free reward, which needs no advert.</summary>
    public DateTime RewardFreeLatsReset { get; set; }

    // Bots

    /// <summary>Indices of the bots' names, in shuffled order.</summary>
    public int[] RndBotNames { get; set; } = [];

    /// <summary>Index of the next name in <see cref="RndBotNames"/>.</summary>
    public int CurrentBotName { get; set; }

    // Data of other features

    public TimeProfile TimeProfile { get; set; } = new();

    public ChestProfile ChestProfile { get; set; } = new();

    public QuestsProfile QuestsProfile { get; set; } = new();

    public BattlePassProfile BattlePassProfile { get; set; } = new();

    public ScheduleEvents ScheduleEventsData { get; set; } = new();

    public ShopData ShopData { get; set; } = new();

    public SpendingProfile SpendingProfile { get; set; } = new();

    public CustomizationProfile CustomizationProfile { get; set; } = new();

    public AnalyticsProfile AnalyticsProfile { get; set; } = new();

    public VersusScreenExtraRewardsProfile VersusScreenExtraRewardsProfile { get; set; } = null!;

    // Only used in profiles from the first versions of the game. The contents are moved to the members above.

    public Dictionary<int, List<RewardPair>> QuestRewards { get; set; } = [];

    public Dictionary<int, List<RewardPair>> RefreshQuestRewards { get; set; } = [];

    /// <summary>Number of chests, keyed by the name of their <see cref="ChestType"/>.</summary>
    public Dictionary<string, int>? ChestValues { get; set; }

    public List<OldHatType> OpenedHats { get; set; } = [];

    public List<OldHatType> NewHats { get; set; } = [];

    public List<OldHatType> UnlockedHats { get; set; } = [];

    public OldHatType CurrentHat { get; set; }

    public OldHatType CurrentGlasses { get; set; }

    public OldHatType CurrentBeard { get; set; }

    public List<BowType> OpenedBows { get; set; } = [BowType.BowSimple];

    public List<BowType> NewBows { get; set; } = [];

    public List<BowType> UnlockedBows { get; set; } = [];

    public BowType CurrentBow { get; set; }

    public List<StickerType> OpenedStickers { get; set; } = [];

    public List<StickerType> NewStickers { get; set; } = [];

    public List<StickerType> UnlockedStickers { get; set; } = [];

    public OldAnalyticsData? AnalyticsData { get; set; }

    /// <summary>Save times of cloud copies that were still being written when the profile was saved.</summary>
    public List<DateTime> CopiesUnderWay { get; set; } = [];

    /// <summary>Raised with the new value just before <see cref="IsNoInterAds"/> changes.</summary>
    public event Action<bool>? IsNoInterAdsChanged;

    /// <summary>Whether the player has paid to remove interstitial adverts.</summary>
    [PropertyShape(Ignore = true)]
    public bool IsNoInterAds
    {
        get => _isNoInterAds;
        set
        {
            if (_isNoInterAds != value) IsNoInterAdsChanged.Raise(value);
            _isNoInterAds = value;
            AnalyticsAggregator.SetUserProperty(AnalyticsUserProperty.AdBlock, $"{value}");
        }
    }

    /// <summary>
    /// Whether the player has finished the first two tutorial steps. Before that, the profile contains nothing worth keeping.
    /// </summary>
    public bool IsBegun => CurrentTutorStep > 1 || IsTutorCompleted;

    /// <summary>Whether the game shows interstitial adverts and the player hasn't paid to remove them yet.</summary>
    public bool IsNoAdsOfferAvailable => !IsNoInterAds && MobileAdsInterstitial.IsEnabled;

    /// <summary>The player's Elo rating.</summary>
    [PropertyShape(Ignore = true)]
    public int PointsELO
    {
        get => _pointsELO;
        set
        {
            if (_pointsELO == value) return;
            _pointsELO = value;
            AnalyticsAggregator.SetUserProperty(AnalyticsUserProperty.EloNumber, $"{value}");
            AnalyticsAggregator.SetUserProperty(AnalyticsUserProperty.EloLevel, $"{EloLevel}");
        }
    }

    /// <summary>Number of the rating bracket that contains <see cref="PointsELO"/>.</summary>
    public int EloLevel => SettingsProvider.GetMatchMakingSettings().GetEloLevel(PointsELO);

    public StrengthInput StrengthInput => new(HeartLevel, ShieldLevel, BowLevel, ArrowLevels);

    public int PlayerStrength => ProfileManager.CalculateStrength(StrengthInput);

    public float HealthPoints => ConfigProvider.GetCharParams(HeartLevel).Health;

    public float ShieldPoints => ConfigProvider.GetShieldParams(ShieldLevel).ShieldValue;

    public float FlagExpBonus => ConfigProvider.GetFlagParams(FlagLevel).ExpBonus;

    public float BowDamage => ConfigProvider.GetBowParams(BowLevel).Damage;

    public bool LevelRewardIsAvailable => PlayerLevelReward < PlayerLevel;

    /// <summary>
    /// The image on the player's flag, <see cref="FlagPicture.Size"/> pixels wide and high. The getter waits until it has been painted.
    /// </summary>
    [PropertyShape(Ignore = true)]
    public SKImage FlagRawTexture
    {
        get => (flagRawTexture ??= Task.FromResult(FlagPicture.Decode(FlagTexture) ?? FlagPicture.CreateBlank())).Result;
        set => SetFlagPicture(Task.FromResult(value));
    }

    /// <summary>Sets the stickers on the player's flag, and paints its image in the background.</summary>
    internal void SetFlag(IEnumerable<StickerPositionData> layout)
    {
        var stickers = StickerPositions = [.. layout];
        SetFlagPicture(Task.Run(() => FlagPicture.Paint(stickers)));
    }

    private void SetFlagPicture(Task<SKImage> picture)
    {
        flagRawTexture = picture;
        flagTexture = picture.ContinueWith(static painted => FlagPicture.Encode(painted.Result), TaskScheduler.Default);
    }
}
