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
/// A player's saved profile. <see cref="ProfileManager"/> holds the current profile and provides most operations on it.
/// <see cref="DateTime.MinValue"/> stands for "never". Members initialised with <c>null!</c> are set when the profile is filled or
/// repaired, so they are never null in the current profile.
/// </summary>
public sealed partial class ProfileData
{
    public const int GiftSlotCount = 4;

    /// <summary>Number of recent battle results that the profile keeps.</summary>
    public const int WinResultCount = 3;

    [PropertyShape] private bool _isNoInterAds;
    [PropertyShape] private int _pointsELO;

    /// <summary>Task that provides the flag image. It is painted on a background thread because this takes longer than a frame.</summary>
    [PropertyShape(Ignore = true)] private Task<SKImage>? flagRawTexture;

    /// <summary>
    /// Task that provides the encoded flag image. It is encoded on a background thread because this takes longer than a frame.
    /// </summary>
    [PropertyShape(Ignore = true)] private Task<byte[]> flagTexture = Task.FromResult<byte[]>(null!);

    // Identity

    /// <summary>Whether the profile has been initialised, either with saved data or with the defaults for a new player.</summary>
    public bool IsInited { get; set; }

    /// <summary>Version of the profile's data format, see <see cref="ProfileMigrator"/>.</summary>
    public int ProfileVersion { get; set; }

    public string PlayerName { get; set; } = "";

    /// <summary>Unique ID of the profile, the same on every machine.</summary>
    public string PlayerUUID { get; set; } = null!;

    /// <summary>ID of the cloud account that stores a copy of the profile, or null if there is none.</summary>
    public string? PlayerId { get; set; }

    /// <summary>When the profile was created, in UTC.</summary>
    public DateTime CreatedUser { get; set; }

    /// <summary>When the profile was last saved, in UTC.</summary>
    public DateTime SaveTime { get; set; }

    /// <summary>Save time of the cloud copy that this machine most recently read or wrote, in UTC.</summary>
    public DateTime CopyTime { get; set; }

    /// <summary>Play history, used to detect whether this profile and its cloud copy have diverged.</summary>
    public Lineage Lineage { get; set; } = new();

    // Settings and general state

    public LangType Lang { get; set; }

    public int TargetFPS { get; set; } = 60;

    public bool HideStrengthInfo { get; set; }

    public bool IsTutorCompleted { get; set; }

    public int CurrentTutorStep { get; set; }

    public bool IsStartResourcesReceived { get; set; }

    /// <summary>Whether the player has opened the rating page. If so, they are never asked to rate the game again.</summary>
    public bool RatingPopupApply { get; set; }

    /// <summary>Number of times that the player has been asked to rate the game.</summary>
    public int RatingPopupShown { get; set; }

    /// <summary>Numbers of the loading screen hints in shuffled order, followed by the index of the next hint to show.</summary>
    public int[]? HintStack { get; set; }

    /// <summary>Version of the game in which the player last opened the menus.</summary>
    public string LastAppVersion { get; set; } = "";

    /// <summary>Whether the game has been updated and the player hasn't claimed the update reward yet.</summary>
    public bool IsNewVersion { get; set; }

    /// <summary>Hours added to <see cref="App.TimeManager.LaunchTime"/>, for testing.</summary>
    public float ExtraTime { get; set; }

    // Progress

    public int PlayerLevel { get; set; } = 1;

    /// <summary>Total experience that the player has ever gained.</summary>
    public int PlayerExp { get; set; }

    /// <summary>Highest level whose reward the player has claimed.</summary>
    public int PlayerLevelReward { get; set; } = 1;

    public int NumOfPlayedBattles { get; set; }

    public int NumOfWonBattle { get; set; }

    /// <summary>Results of the most recent battles, in chronological order. True is a victory.</summary>
    public bool[] WinResults { get; set; } = new bool[WinResultCount];

    /// <summary>
    /// Whether a battle has begun and its result hasn't been applied yet. If this is still true at start-up, the game was closed during a
    /// battle.
    /// </summary>
    public bool BattleInProgress { get; set; }

    /// <summary>Number of complaints that opponents have made about the player, indexed by <see cref="ComplaintType"/>.</summary>
    public int[] Complaints { get; set; } = new int[Enum.GetValues<ComplaintType>().Length];

    public List<int> OpenedArenas { get; set; } = [1];

    /// <summary>Unlocked arenas that the player hasn't viewed yet.</summary>
    public List<int> NewArenas { get; set; } = [];

    public List<World> OpenedMaps { get; set; } = [];

    // Equipment and resources

    public int BowLevel { get; set; } = 1;

    public int ShieldLevel { get; set; } = 1;

    public int FlagLevel { get; set; } = 1;

    public int HeartLevel { get; set; } = 1;

    public int QuiverLevel { get; set; } = 1;

    public int ForceLevel { get; set; } = 1;

    /// <summary>Upgrade level of each arrow type. Arrows that the player doesn't own are missing or have level 0.</summary>
    public Dictionary<ArrowheadType, int> ArrowLevels { get; set; } = [];

    public List<QuiverSlotsData> QuiverSlots { get; set; } = [];

    public Dictionary<ResourceType, int> ResourcesValue { get; set; } = [];

    /// <summary>
    /// Encoded image of the player's flag, as stored in the save file. The getter blocks until the image has been encoded.
    /// </summary>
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

    /// <summary>Pity timers, which raise the chance of a rarity the longer it hasn't dropped. Indexed by <see cref="PityType"/>.</summary>
    public PityTimerData[] PityTimersData { get; set; } = [];

    /// <summary>
    /// Order in which the player wins the gift stacks (groups of gifts), as indices into <see cref="GiftMainSettings.GiftStacks"/>.
    /// </summary>
    public int[] GiftStackOrder { get; set; } = null!;

    /// <summary>Order in which the player wins the gifts of the current gift stack, as indices into that stack.</summary>
    public List<int> GiftOrder { get; set; } = null!;

    /// <summary>Index of the next gift in <see cref="GiftOrder"/>.</summary>
    public int NextGiftNum { get; set; }

    /// <summary>Index of the current gift stack in <see cref="GiftStackOrder"/>.</summary>
    public int GiftStackNum { get; set; }

    /// <summary>Resource amounts for the cards in future gifts, generated in advance. Keyed by gift name, then indexed by rarity.</summary>
    public Dictionary<string, GiftResValueStack[]> GiftResPregeneratedStack { get; set; } = [];

    /// <summary>
    /// Resource amounts for future bonus cards, which players get for watching adverts. Keyed by gift name, then indexed by rarity.
    /// </summary>
    public Dictionary<string, GiftResValueStack[]> GiftResPregeneratedStackForADS { get; set; } = [];

    /// <summary>Shuffled rarities of the next bonus cards, which players get for watching adverts.</summary>
    public List<RarityType> OrderCardADSinGift { get; set; } = [];

    /// <summary>Number of times that the player can still watch an advert to shorten a gift's timer, until the next reset.</summary>
    public int CurGiftRewardedVideoCount { get; set; }

    /// <summary>When <see cref="CurGiftRewardedVideoCount"/> was last reset to its maximum, in UTC.</summary>
    public DateTime GiftRewardedVideoLastReset { get; set; }

    /// <summary>Number of times that the player can still watch an advert to add a card to a gift, until the next reset.</summary>
    public int CurGiftRewardedVideoCountCardADS { get; set; }

    /// <summary>When <see cref="CurGiftRewardedVideoCountCardADS"/> was last reset to its maximum, in UTC.</summary>
    public DateTime GiftRewardedVideoLastResetCardADS { get; set; }

    /// <summary>When <see cref="CurRoyalGiftAmount"/> was last reset to its maximum, in UTC.</summary>
    public DateTime RoyalQuestLastReset { get; set; }

    /// <summary>Number of royal gifts that the player can still open before the next reset.</summary>
    public int CurRoyalGiftAmount { get; set; }

    /// <summary>Progress towards the next royal gift, in victories.</summary>
    public int CurRoyalGiftProgress { get; set; }

    // Free rewards on the home page

    /// <summary>Number of advert rewards that the player has claimed in the current reset period.</summary>
    public int CurrentProgressRewardADS { get; set; }

    /// <summary>Whether the player has ever claimed the free reward, which needs no advert.</summary>
    public bool TakeNoADSFreeReward { get; set; }

    /// <summary>When the player claimed the first advert reward of the current reset period, in UTC. This starts the period.</summary>
    public DateTime RewardADSLatsReset { get; set; }

    /// <summary>When the player last claimed the free reward, which needs no advert, in UTC.</summary>
    public DateTime RewardFreeLatsReset { get; set; }

    // Bots

    /// <summary>Shuffled indices into the list of bot names.</summary>
    public int[] RndBotNames { get; set; } = [];

    /// <summary>Index of the next bot name to use in <see cref="RndBotNames"/>.</summary>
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

    // Only used in profiles from older versions of the game. Their contents are converted to the members above.

    public Dictionary<int, List<RewardPair>> QuestRewards { get; set; } = [];

    public Dictionary<int, List<RewardPair>> RefreshQuestRewards { get; set; } = [];

    /// <summary>Chest counts in a profile from an older version of the game, keyed by the name of the <see cref="ChestType"/>.</summary>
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

    /// <summary>Save times of cloud copies that were still being written when an older version of the game saved the profile.</summary>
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

    /// <summary>
    /// Whether the player could be offered the removal of interstitial adverts: the game shows them, and the player hasn't paid to remove
    /// them yet.
    /// </summary>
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

    /// <summary>Index of the rating bracket that contains <see cref="PointsELO"/>.</summary>
    public int EloLevel => SettingsProvider.GetMatchMakingSettings().GetEloLevel(PointsELO);

    public StrengthInput StrengthInput => new(HeartLevel, ShieldLevel, BowLevel, ArrowLevels);

    public int PlayerStrength => ProfileManager.CalculateStrength(StrengthInput);

    public float HealthPoints => ConfigProvider.GetCharParams(HeartLevel).Health;

    public float ShieldPoints => ConfigProvider.GetShieldParams(ShieldLevel).ShieldValue;

    public float FlagExpBonus => ConfigProvider.GetFlagParams(FlagLevel).ExpBonus;

    public float BowDamage => ConfigProvider.GetBowParams(BowLevel).Damage;

    public bool LevelRewardIsAvailable => PlayerLevelReward < PlayerLevel;

    /// <summary>
    /// Image of the player's flag, <see cref="FlagPicture.Size"/> pixels wide and high. The getter blocks until the image has been painted.
    /// </summary>
    [PropertyShape(Ignore = true)]
    public SKImage FlagRawTexture
    {
        get => (flagRawTexture ??= Task.FromResult(FlagPicture.Decode(FlagTexture) ?? FlagPicture.CreateBlank())).Result;
        set => SetFlagPicture(Task.FromResult(value));
    }

    /// <summary>Sets the stickers on the player's flag, and repaints the flag image on a background thread.</summary>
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
