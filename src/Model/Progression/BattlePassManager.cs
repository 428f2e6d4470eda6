using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Starts and ends the battle pass seasons, and refills the player's tokens. There is no season until the player has completed the
/// tutorial.
/// </summary>
public sealed class BattlePassManager : StrictSingleton<BattlePassManager>, IInitializableSystem
{
    /// <summary>Time between checks for season changes and new tokens, in seconds.</summary>
    private const float CheckInterval = 1;

    private float secondsUntilCheck;

    /// <summary>Profile that was current at the last check. Used to detect when another one has been loaded.</summary>
    private ProfileData? lastCheckedProfile;

    /// <summary>Raised when a new season starts. Not raised at start-up if the player's season is still running.</summary>
    public static event Action? SeasonStarted;

    /// <summary>Raised when a season ends without another one starting.</summary>
    public static event Action? SeasonEnded;

    /// <summary>Raised once the current season is known, after the game has started or another profile has been loaded.</summary>
    public static event Action? Initialized;

    /// <summary>Settings of the current season, or null between seasons.</summary>
    public static BpSeasonSettings? CurrentSeasonSettings => Profile.SeasonSettings;

    public static BpSeasonProfile? CurrentSeasonProfile => Profile.CurrentSeason;

    public static bool IsSeasonActive => CurrentSeasonSettings is not null;

    /// <summary>
    /// Number of the current season, or -1 between seasons. Seasons are numbered from 1, and the numbering continues from year to year.
    /// </summary>
    public static int GetCurrentSeasonNumber => CurrentSeasonSettings is { } season ? MainSettings.GetIndexSeason(season.StartDate) + 1 : -1;

    public string SystemName => "BattlePassManager";

    public bool IsInitialized { get; private set; }

    private static BattlePassProfile Profile => BattlePassProfile.Profile;

    private static BpMainSettings MainSettings => SettingsProvider.GetBpMainSettings();

    public void Initialize()
    {
        IsInitialized = true;
        Check();
    }

    /// <summary>Starts the season for the current date. If there is none, ends the player's current season.</summary>
    public static void ActivateNewSeason()
    {
        bool wasActive = Profile.CurrentSeason is not null;
        if (MainSettings.GetSeasonAt(TimeManager.Now) is { } season)
        {
            Profile.SetNewSeason(season);
            SeasonStarted.Raise();
        }
        else if (wasActive)
        {
            Profile.EndSeason();
            SeasonEnded.Raise();
        }
        else return;
        ProfileManager.AskForSave(withCloud: false);
    }

    protected override void OnInit() => Object.MakePersistent();

    protected override void OnFrame()
    {
        secondsUntilCheck -= Time.Delta;
        if (secondsUntilCheck <= 0 && IsInitialized) Check();
    }

    private void Check()
    {
        secondsUntilCheck = CheckInterval;
        if (!ProfileManager.IsTutorialCompleted) return;

        bool isNew = lastCheckedProfile != ProfileManager.Profile;
        lastCheckedProfile = ProfileManager.Profile;

        if (CurrentSeasonSettings?.IsActiveNow != true) ActivateNewSeason();
        else if (isNew) Profile.RecalculateBpLevel();

        if (CurrentSeasonSettings is { } season)
        {
            UpdateTokenRecovery(season);
            UpdateTokenPurchaseLimit(season);
        }

        if (isNew) Initialized.Raise();
    }

    /// <summary>
    /// Adds a token for each full recovery period that has passed. The remaining time counts towards the next token, unless the player has
    /// the maximum number of tokens.
    /// </summary>
    private static void UpdateTokenRecovery(BpSeasonSettings season)
    {
        var now = TimeManager.UtcNow;
        var period = season.TokenRecoveryTime.TimeSpan;
        Profile.TokenResetTime = TimeManager.ClampToNow(Profile.TokenResetTime);
        var elapsed = now - Profile.TokenResetTime;

        if (Profile.TokensAmount >= season.LimitTokenBp) Profile.TokenResetTime = now;
        else if (Profile.TokenResetTime.IsMinValue()) Profile.RefillToken(0, now);
        else if (elapsed > period)
        {
            int tokens = (int)Math.Min(elapsed.Ticks / period.Ticks, season.LimitTokenBp);
            Profile.RefillToken(tokens, now.AddTicks(-(elapsed.Ticks % period.Ticks)));
        }
    }

    private static void UpdateTokenPurchaseLimit(BpSeasonSettings season)
    {
        Profile.PurchasesTokenResetTime = TimeManager.ClampToNow(Profile.PurchasesTokenResetTime);
        var elapsed = TimeManager.UtcNow - Profile.PurchasesTokenResetTime;
        if (elapsed > season.ResetTimePurchasesTokens.TimeSpan) Profile.ResetLimitPurchasesToken();
    }
}
