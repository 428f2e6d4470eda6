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
/// Everything that the game remembers of its player. <see cref="ProfileManager"/> has the one that is played with and the operations on it; the parts at the
/// end belong to their subjects. A date that is <see cref="DateTime.MinValue"/> means never. Members that start as <c>null!</c> are there as soon as
/// the profile has been repaired or filled, that is always, for whoever gets it from <see cref="ProfileManager"/>.
/// </summary>
public sealed partial class ProfileData
{
    public const int GiftSlotCount = 4, WinResultCount = 3;

    [PropertyShape] private bool _isNoInterAds;
    [PropertyShape] private int _pointsELO;

    /// <summary>Other threads paint and encode it, which takes longer than a frame.</summary>
    [PropertyShape(Ignore = true)] private Task<SKImage>? flagRawTexture;

    /// <inheritdoc cref="flagRawTexture"/>
    [PropertyShape(Ignore = true)] private Task<byte[]> flagTexture = Task.FromResult<byte[]>(null!);

    // Who it is

    /// <summary>False until it was filled for a player.</summary>
    public bool IsInited { get; set; }

    /// <summary>Of the record's layout; see <see cref="ProfileMigrator"/>.</summary>
    public int ProfileVersion { get; set; }

    public string PlayerName { get; set; } = "";

    /// <summary>This profile's own, on whatever machine it is played.</summary>
    public string PlayerUUID { get; set; } = null!;

    /// <summary>The account that keeps the copy in the cloud.</summary>
    public string? PlayerId { get; set; }

    public DateTime CreatedUser { get; set; }

    /// <summary>Universal time.</summary>
    public DateTime SaveTime { get; set; }

    /// <summary>The save time of the copy in the cloud, as far as this machine has heard.</summary>
    public DateTime CopyTime { get; set; }

    /// <summary>Tells whether this profile goes on from another one.</summary>
    public Lineage Lineage { get; set; } = new();

    // Choices and the course of things

    public LangType Lang { get; set; }

    public int TargetFPS { get; set; } = 60;

    public bool HideStrengthInfo { get; set; }

    public bool IsTutorCompleted { get; set; }

    public int CurrentTutorStep { get; set; }

    public bool IsStartResourcesReceived { get; set; }

    public bool RatingPopupApply { get; set; }

    public int RatingPopupShown { get; set; }

    /// <summary>The order of the hints and the place in it.</summary>
    public int[]? HintStack { get; set; }

    /// <summary>That the player was told about.</summary>
    public string LastAppVersion { get; set; } = "";

    /// <summary>The game is newer than that.</summary>
    public bool IsNewVersion { get; set; }

    /// <summary>Hours that developers are ahead of time.</summary>
    public float ExtraTime { get; set; }

    // What the player has reached

    public int PlayerLevel { get; set; } = 1;

    /// <summary>Over the whole game.</summary>
    public int PlayerExp { get; set; }

    /// <summary>The last level whose reward was taken.</summary>
    public int PlayerLevelReward { get; set; } = 1;

    public int NumOfPlayedBattles { get; set; }

    public int NumOfWonBattle { get; set; }

    /// <summary>Of the last battles, the newest last.</summary>
    public bool[] WinResults { get; set; } = new bool[WinResultCount];

    /// <summary>Found set at a start it tells of a battle that was left.</summary>
    public bool BattleInProgress { get; set; }

    /// <summary>By <see cref="ComplaintType"/>.</summary>
    public int[] Complaints { get; set; } = new int[Enum.GetValues<ComplaintType>().Length];

    public List<int> OpenedArenas { get; set; } = [1];

    /// <summary>Opened, and not looked at yet.</summary>
    public List<int> NewArenas { get; set; } = [];

    public List<World> OpenedMaps { get; set; } = [];

    // What he owns

    public int BowLevel { get; set; } = 1;

    public int ShieldLevel { get; set; } = 1;

    public int FlagLevel { get; set; } = 1;

    public int HeartLevel { get; set; } = 1;

    public int QuiverLevel { get; set; } = 1;

    public int ForceLevel { get; set; } = 1;

    /// <summary>0 or nothing for arrows that he doesn't own.</summary>
    public Dictionary<ArrowheadType, int> ArrowLevels { get; set; } = [];

    public List<QuiverSlotsData> QuiverSlots { get; set; } = [];

    public Dictionary<ResourceType, int> ResourcesValue { get; set; } = [];

    /// <summary><see cref="FlagRawTexture"/> as it is stored.</summary>
    public byte[] FlagTexture
    {
        get => flagTexture.Result;
        set => (flagTexture, flagRawTexture) = (Task.FromResult(value), null);
    }

    public List<StickerPositionData> StickerPositions { get; set; } = [];

    // Gifts

    public GiftParams[] GiftParams { get; set; } = new GiftParams[GiftSlotCount];

    /// <summary>The oldest first.</summary>
    public List<NewGiftData> NewGifts { get; set; } = [];

    /// <summary>By <see cref="PityType"/>.</summary>
    public PityTimerData[] PityTimersData { get; set; } = [];

    /// <summary>Which stacks of gifts come after one another.</summary>
    public int[] GiftStackOrder { get; set; } = null!;

    /// <summary>Which gifts of the present stack do.</summary>
    public List<int> GiftOrder { get; set; } = null!;

    /// <summary>The place in <see cref="GiftOrder"/>.</summary>
    public int NextGiftNum { get; set; }

    /// <summary>The place in <see cref="GiftStackOrder"/>.</summary>
    public int GiftStackNum { get; set; }

    /// <summary>By the gift's name, then by rarity.</summary>
    public Dictionary<string, GiftResValueStack[]> GiftResPregeneratedStack { get; set; } = [];

    public Dictionary<string, GiftResValueStack[]> GiftResPregeneratedStackForADS { get; set; } = [];

    /// <summary>Of the cards that adverts will add.</summary>
    public List<RarityType> OrderCardADSinGift { get; set; } = [];

    public int CurGiftRewardedVideoCount { get; set; }

    public DateTime GiftRewardedVideoLastReset { get; set; }

    public int CurGiftRewardedVideoCountCardADS { get; set; }

    public DateTime GiftRewardedVideoLastResetCardADS { get; set; }

    public DateTime RoyalQuestLastReset { get; set; }

    public int CurRoyalGiftAmount { get; set; }

    /// <summary>Towards the next one.</summary>
    public int CurRoyalGiftProgress { get; set; }

    // The menu's rewards for adverts

    public int CurrentProgressRewardADS { get; set; }

    public bool TakeNoADSFreeReward { get; set; }

    public DateTime RewardADSLatsReset { get; set; }

    public DateTime RewardFreeLatsReset { get; set; }

    // Opponents

    /// <summary>The order in which bots get their names.</summary>
    public int[] RndBotNames { get; set; } = [];

    /// <summary>The place in it.</summary>
    public int CurrentBotName { get; set; }

    // Parts with a subject of their own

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

    // Only in the first profiles; what they say has moved into the parts above

    public Dictionary<int, List<RewardPair>> QuestRewards { get; set; } = [];

    public Dictionary<int, List<RewardPair>> RefreshQuestRewards { get; set; } = [];

    /// <summary>By the name of a <see cref="ChestType"/>.</summary>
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

    /// <summary>Save times of copies that were being written.</summary>
    public List<DateTime> CopiesUnderWay { get; set; } = [];

    /// <summary>Hears a new value of <see cref="IsNoInterAds"/> before it holds.</summary>
    public event Action<bool>? IsNoInterAdsChanged;

    /// <summary>The player has bought himself free of adverts that come unasked.</summary>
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

    /// <summary>There is something to keep.</summary>
    public bool IsBegun => CurrentTutorStep > 1 || IsTutorCompleted;

    /// <summary>There is something to buy oneself free of.</summary>
    public bool IsNoAdsOfferAvailable => !IsNoInterAds && MobileAdsInterstitial.IsEnabled;

    /// <summary>How well he plays.</summary>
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

    /// <summary>The bracket of <see cref="PointsELO"/>.</summary>
    public int EloLevel => SettingsProvider.GetMatchMakingSettings().GetEloLevel(PointsELO);

    public StrengthInput StrengthInput => new(HeartLevel, ShieldLevel, BowLevel, ArrowLevels);

    public int PlayerStrength => ProfileManager.CalculateStrength(StrengthInput);

    public float HealthPoints => ConfigProvider.GetCharParams(HeartLevel).Health;

    public float ShieldPoints => ConfigProvider.GetShieldParams(ShieldLevel).ShieldValue;

    public float FlagExpBonus => ConfigProvider.GetFlagParams(FlagLevel).ExpBonus;

    public float BowDamage => ConfigProvider.GetBowParams(BowLevel).Damage;

    public bool LevelRewardIsAvailable => PlayerLevelReward < PlayerLevel;

    /// <summary>The picture on the player's flag, <see cref="FlagPicture.Size"/> pixels wide and high.</summary>
    [PropertyShape(Ignore = true)]
    public SKImage FlagRawTexture
    {
        get => (flagRawTexture ??= Task.FromResult(FlagPicture.Decode(FlagTexture) ?? FlagPicture.CreateBlank())).Result;
        set => SetFlagPicture(Task.FromResult(value));
    }

    /// <summary>What is stuck on the flag. Its picture follows from it.</summary>
    internal void SetFlag(IEnumerable<StickerPositionData> layout)
    {
        var stickers = StickerPositions = [.. layout];
        SetFlagPicture(Task.Run(() => FlagPicture.Paint(stickers)));
    }

    private void SetFlagPicture(Task<SKImage> picture) =>
        (flagRawTexture, flagTexture) = (picture, picture.ContinueWith(static painted => FlagPicture.Encode(painted.Result), TaskScheduler.Default));
}
