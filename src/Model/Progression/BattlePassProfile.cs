using Kelthorn.App;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// The player's battle pass tokens, and their progress in the current and earlier seasons. Each victory spends a token to earn season
/// experience, and tokens refill over time. <see cref="BattlePassManager"/> starts and ends the seasons.
/// </summary>
public sealed class BattlePassProfile
{
    /// <summary>Number of most recent seasons to keep even if all of their rewards have been claimed.</summary>
    private const int RememberedSeasons = 12;

    /// <summary>Raised when the player reaches a new season level or claims a reward.</summary>
    public static event Action? ProgressDataUpdated;

    /// <summary>
    /// Raised when the player gets a battle pass. The arguments are whether it is the premium pass, and whether the player already had the
    /// basic one.
    /// </summary>
    public static event Action<bool, bool>? BattlePassPurchased;

    /// <summary>Raised when the number of tokens changes or the limit on token purchases is reset.</summary>
    public static event Action? TokenUpdate;

    public static BattlePassProfile Profile => ProfileManager.Profile.BattlePassProfile;

    /// <summary>The player's progress in the current season, or null between seasons.</summary>
    public BpSeasonProfile? CurrentSeason { get; set; }

    /// <summary>
    /// Past seasons, in the order in which they ended. To show only those with unclaimed rewards, use <see cref="GetPastSeasons"/>.
    /// </summary>
    public List<BpSeasonProfile> PreviousSeasons { get; set; } = [];

    public int TokensAmount { get; set; }

    /// <summary>When the recovery of the next token began, in UTC.</summary>
    public DateTime TokenResetTime { get; set; }

    /// <summary>When <see cref="NumberTokenPurchases"/> was last reset, in UTC.</summary>
    public DateTime PurchasesTokenResetTime { get; set; }

    /// <summary>Number of token purchases since <see cref="PurchasesTokenResetTime"/>.</summary>
    public int NumberTokenPurchases { get; set; }

    /// <summary>Settings of the current season, or null between seasons.</summary>
    public BpSeasonSettings? SeasonSettings => CurrentSeason?.Settings;

    public void SetDefaultData()
    {
        TokensAmount = NumberTokenPurchases = 0;
        TokenResetTime = PurchasesTokenResetTime = DateTime.MinValue;
        CurrentSeason?.SetDefaultData();
    }

    // Levels. Between seasons, these methods do nothing and return 0 or false.

    /// <summary>Returns the player's progress in the current season level, from 0 to 1. Returns 0 between seasons.</summary>
    public float GetNormalizedExperience() => SeasonSettings is { } settings ? CurrentSeason!.Experience / (float)settings.GetLevelExp(CurrentSeason.Level) : 0;

    public int GetExpToNextLevel() => SeasonSettings is { } settings ? settings.GetLevelExp(CurrentSeason!.Level) - CurrentSeason.Experience : 0;

    public int GetCurrentSeasonLevel() => CurrentSeason?.Level ?? 0;

    public bool IsCurrentSeasonPurchased() => CurrentSeason is { } season && (season.IsBattlePassPurchased || season.IsPremiumPurchased);

    /// <summary>Adds experience to the current season and levels the player up as often as needed. Does nothing between seasons.</summary>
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

    /// <summary>Moves the player to the next season level and resets their experience within the level to 0.</summary>
    public void IncreaseLevel() => LevelUp(BpStatType.Experience);

    /// <summary>Skips the rest of the player's season level, which costs gems. The caller must charge the price.</summary>
    public void SkipLevel() => LevelUp(BpStatType.Gems);

    /// <summary>
    /// Moves the player to the next season level if they already have enough experience for it. This can happen after a game update has
    /// lowered the experience needed for their level.
    /// </summary>
    public void RecalculateBpLevel()
    {
        int excess = -GetExpToNextLevel();
        if (SeasonSettings is null || excess < 0) return;
        IncreaseLevel();
        AddExp(excess);
    }

    // Tokens

    /// <summary>Adds tokens, up to the season's limit. Pass a negative amount to remove tokens.</summary>
    public void AddToken(int amount) => ChangeTokens(amount, isEarned: true);

    /// <summary>Adds tokens that were refilled over time.</summary>
    /// <param name="amount">Number of tokens to add.</param>
    /// <param name="refillTime">When the recovery of the next token began, in UTC.</param>
    public void RefillToken(int amount, DateTime refillTime)
    {
        TokenResetTime = refillTime;
        ChangeTokens(amount, isEarned: false);
    }

    /// <summary>
    /// Gives the player the tokens included in one token purchase. The caller must charge the price and check the purchase limit.
    /// </summary>
    public void PurchaseAllTokens()
    {
        if (SeasonSettings is not { } settings) return;
        NumberTokenPurchases++;
        AddToken(settings.NumberTokensReceive);
    }

    /// <summary>Spends a token to add the experience from a battle to the season. Does nothing if the player has no tokens.</summary>
    /// <param name="exp">Experience that the battle is worth.</param>
    /// <returns>Whether the experience was added.</returns>
    public bool SpendTokenAndAddExp(int exp)
    {
        if (TokensAmount <= 0 || SeasonSettings is null) return false;
        AddToken(-1);
        AddExp(exp);
        return true;
    }

    /// <summary>Resets the number of token purchases to 0, so the player can buy tokens up to the limit again.</summary>
    public void ResetLimitPurchasesToken()
    {
        NumberTokenPurchases = 0;
        PurchasesTokenResetTime = TimeManager.UtcNow;
        TokenUpdate.Raise();
    }

    // Passes and seasons

    /// <summary>Gives the player a battle pass. The caller must charge the price.</summary>
    /// <param name="season">Season that the pass is for.</param>
    /// <param name="isPremium">Whether to give the premium pass rather than the basic one.</param>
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
    /// Starts a season with new quests. The player begins at level 1 with the maximum number of tokens. If they have played this season
    /// before, because the clock was wrong for a while, they keep their progress and tokens.
    /// </summary>
    public void SetNewSeason(BpSeasonSettings settings)
    {
        var savedSeason = GetSeasonProfileByStartDate(settings.StartDate);
        if (savedSeason is not null && !PreviousSeasons.Remove(savedSeason)) return; // the season is already running

        AddToPreviousSeasonCheck();
        CurrentSeason = savedSeason ?? new() { StartTimeID = settings.StartDate };
        if (savedSeason is null)
        {
            TokensAmount = settings.LimitTokenBp;
            NumberTokenPurchases = 0;
            TokenResetTime = PurchasesTokenResetTime = TimeManager.UtcNow;
            TokenUpdate.Raise();
        }
        ProfileManager.Profile.QuestsProfile.SetDefaultData();
    }

    public void EndSeason()
    {
        AddToPreviousSeasonCheck();
        CurrentSeason = null;
    }

    /// <summary>Returns past seasons that still have rewards for the player to claim.</summary>
    public IEnumerable<BpSeasonProfile> GetPastSeasons() => PreviousSeasons.Where(static season => season.IsPastSeason() && !season.IsAllRewardsCollected());

    /// <summary>
    /// Returns the player's progress in the season with the given start date, or null if they haven't played that season.
    /// </summary>
    public BpSeasonProfile? GetSeasonProfileByStartDate(DateTime start) =>
        CurrentSeason?.StartTimeID == start ? CurrentSeason : PreviousSeasons.Find(season => season.StartTimeID == start);

    internal void OnRewardReceived()
    {
        RemoveCompletedSeasons();
        ProgressDataUpdated.Raise();
    }

    private void AddToPreviousSeasonCheck()
    {
        if (CurrentSeason is null) return;
        PreviousSeasons.Add(CurrentSeason);
        RemoveCompletedSeasons();
    }

    /// <summary>
    /// Removes past seasons whose rewards have all been claimed. The most recent seasons are kept because they become active again if the
    /// clock is set back. The player then still has the pass that they paid for.
    /// </summary>
    private void RemoveCompletedSeasons()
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
