using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// The player's battle pass: the season that runs, and earlier ones with rewards that he may still take. A battle brings experience for a token, and tokens grow back.
/// <see cref="BattlePassManager"/> begins and ends the seasons.
/// </summary>
public sealed class BattlePassProfile
{
    private const int RememberedSeasons = 12;

    /// <summary>Levels or received rewards.</summary>
    public static event Action? ProgressDataUpdated;

    /// <summary>Tells whether it is the premium pass, and whether the player had the basic one before.</summary>
    public static event Action<bool, bool>? BattlePassPurchased;

    /// <summary>The tokens, or the time to the next one.</summary>
    public static event Action? TokenUpdate;

    public static BattlePassProfile Profile => ProfileManager.Profile.BattlePassProfile;

    /// <summary>Nothing between seasons.</summary>
    public BpSeasonProfile? CurrentSeason { get; set; }

    /// <summary>In the order in which they ended. Pages show <see cref="GetPastSeasons"/>.</summary>
    public List<BpSeasonProfile> PreviousSeasons { get; set; } = [];

    public int TokensAmount { get; set; }

    /// <summary>Tokens grow back from here.</summary>
    public DateTime TokenResetTime { get; set; }

    /// <summary>Since when <see cref="NumberTokenPurchases"/> counts.</summary>
    public DateTime PurchasesTokenResetTime { get; set; }

    public int NumberTokenPurchases { get; set; }

    /// <summary>Of the season that runs.</summary>
    public BpSeasonSettings? SeasonSettings => CurrentSeason?.Settings;

    public void SetDefaultData()
    {
        TokensAmount = NumberTokenPurchases = 0;
        TokenResetTime = PurchasesTokenResetTime = DateTime.MinValue;
        CurrentSeason?.SetDefaultData();
    }

    // Levels. Without a season nothing happens

    public float GetNormalizedExperience() => SeasonSettings is { } settings ? CurrentSeason!.Experience / (float)settings.GetLevelExp(CurrentSeason.Level) : 0;

    public int GetExpToNextLevel() => SeasonSettings is { } settings ? settings.GetLevelExp(CurrentSeason!.Level) - CurrentSeason.Experience : 0;

    public int GetCurrentSeasonLevel() => CurrentSeason?.Level ?? 0;

    public bool IsCurrentSeasonPurchased() => CurrentSeason is { } season && (season.IsBattlePassPurchased || season.IsPremiumPurchased);

    /// <summary>It may be enough for several levels.</summary>
    public void AddExp(int value)
    {
        if (SeasonSettings is not { } settings) return;
        var season = CurrentSeason!;
        while (value > 0)
        {
            int missing = settings.GetLevelExp(season.Level) - season.Experience;
            if (value < missing) season.Experience += value;
            else IncreaseLevel();
            value -= missing;
        }
        ProfileManager.AskForSave(withCloud: true);
    }

    public void IncreaseLevel() => LevelUp(BpStatType.Experience);

    /// <summary>For gems, which the caller takes.</summary>
    public void SkipLevel() => LevelUp(BpStatType.Gems);

    /// <summary>After an update a level may need less than the player has already.</summary>
    public void RecalculateBpLevel()
    {
        int excess = -GetExpToNextLevel();
        if (SeasonSettings is null || excess < 0) return;
        IncreaseLevel();
        AddExp(excess);
    }

    // Tokens

    /// <summary>Never above the season's limit.</summary>
    public void AddToken(int amount) => ChangeTokens(amount, isEarned: true);

    /// <param name="refillTime">From when on the next ones grow.</param>
    public void RefillToken(int amount, DateTime refillTime)
    {
        TokenResetTime = refillTime;
        ChangeTokens(amount, isEarned: false);
    }

    /// <summary>What one purchase brings. The caller takes the price and heeds the limit.</summary>
    public void PurchaseAllTokens()
    {
        if (SeasonSettings is not { } settings) return;
        NumberTokenPurchases++;
        AddToken(settings.NumberTokensReceive);
    }

    /// <summary>Lets a battle count for the season, if there is a token left.</summary>
    public bool SpendTokenAndAddExp(int exp)
    {
        if (TokensAmount <= 0 || SeasonSettings is null) return false;
        AddToken(-1);
        AddExp(exp);
        return true;
    }

    public void ResetLimitPurchasesToken()
    {
        NumberTokenPurchases = 0;
        PurchasesTokenResetTime = TimeManager.UtcNow;
        TokenUpdate.Raise();
    }

    // Passes and seasons

    /// <summary>Grants it. The caller takes the price, or the store has.</summary>
    public void PurchaseBattlePass(BpSeasonProfile season, bool isPremium)
    {
        bool wasBasePurchased = season.IsBattlePassPurchased;
        season.SetBattlePassPurchased(isPremium);
        if (isPremium)
        {
            season.Level += season.Settings?.SkipLevelsPremium ?? 0;
            AnalyticsAggregator.LogBpLevelUp(season.Level, GetCurrentSeasonLevel(), BpStatType.Money);
        }
        ProfileManager.AskForSave(withCloud: true);
        BattlePassPurchased.Raise(isPremium, wasBasePurchased);
        AnalyticsAggregator.LogBpPurchased(isPremium, wasBasePurchased, IsCurrentSeasonPurchased());
    }

    /// <summary>
    /// A season that the player knows already goes on where it was: his clock was wrong for a while. Any other begins on level 1 with all tokens. Quests begin anew.
    /// </summary>
    public void SetNewSeason(BpSeasonSettings settings)
    {
        var known = GetSeasonProfileByStartDate(settings.StartDate);
        if (known is not null && !PreviousSeasons.Remove(known)) return;                // it runs already
        AddToPreviousSeasonCheck();
        CurrentSeason = known ?? new() { StartTimeID = settings.StartDate };
        if (known is null)
        {
            (TokensAmount, NumberTokenPurchases) = (settings.LimitTokenBp, 0);
            TokenResetTime = PurchasesTokenResetTime = TimeManager.UtcNow;
        }
        ProfileManager.Profile.QuestsProfile.SetDefaultData();
    }

    public void EndSeason()
    {
        AddToPreviousSeasonCheck();
        CurrentSeason = null;
    }

    /// <summary>Ended seasons that still hold something for the player.</summary>
    public IEnumerable<BpSeasonProfile> GetPastSeasons() => PreviousSeasons.Where(static season => season.IsPastSeason() && !season.IsAllRewardsCollected());

    /// <summary>The season that runs, or an earlier one.</summary>
    public BpSeasonProfile? GetSeasonProfileByStartDate(DateTime start) =>
        CurrentSeason?.StartTimeID == start ? CurrentSeason : PreviousSeasons.Find(season => season.StartTimeID == start);

    internal void OnRewardReceived()
    {
        ForgetCollected();
        ProgressDataUpdated.Raise();
    }

    private void AddToPreviousSeasonCheck()
    {
        if (CurrentSeason is null) return;
        PreviousSeasons.Add(CurrentSeason);
        ForgetCollected();
    }

    /// <summary>The last ones stay even if nothing is left in them: should the clock be set back, they go on, with the pass that was paid.</summary>
    private void ForgetCollected()
    {
        var recent = PreviousSeasons.TakeLast(RememberedSeasons).ToHashSet();
        PreviousSeasons.RemoveAll(season => !recent.Contains(season) && season.IsAllRewardsCollected());
    }

    private void ChangeTokens(int amount, bool isEarned)
    {
        if (SeasonSettings is not { } settings) return;
        int tokens = Math.Clamp(TokensAmount + amount, 0, settings.LimitTokenBp);
        if (tokens == TokensAmount) return;
        TokensAmount = tokens;
        TokenUpdate.Raise();
        ProfileManager.AskForSave(withCloud: isEarned);
    }

    private void LevelUp(BpStatType method)
    {
        if (CurrentSeason is not { } season) return;
        season.Experience = 0;
        season.Level++;
        AnalyticsAggregator.LogBpLevelUp(season.Level, season.Level, method);
        ProgressDataUpdated.Raise();
        ProfileManager.AskForSave(withCloud: true);
    }
}
