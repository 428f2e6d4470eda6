using Kelthorn.App;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Progression;

/// <summary>
/// Runs the seasons of the battle pass: begins them and ends them by the clock, and lets tokens grow back. There is none before the player has finished the tutorial.
/// </summary>
public sealed class BattlePassManager : StrictSingleton<BattlePassManager>, IInitializableSystem
{
    private const float Period = 1;

    private float untilCheck;

    /// <summary>Whose season it has looked for; another one comes from the cloud or begins anew.</summary>
    private ProfileData? known;

    /// <summary>The player is in another season than before. At the start of the game nothing says so if the season just goes on.</summary>
    public static event Action? SeasonStarted;

    /// <summary>A season is over, and no other has begun.</summary>
    public static event Action? SeasonEnded;

    /// <summary>It is known whether there is a season, for this start of the game or for another profile.</summary>
    public static event Action? Initialized;

    /// <summary>Null while no season runs.</summary>
    public static BpSeasonSettings? CurrentSeasonSettings => Profile.SeasonSettings;

    public static BpSeasonProfile? CurrentSeasonProfile => Profile.CurrentSeason;

    public static bool IsSeasonActive => CurrentSeasonSettings is not null;

    /// <summary>Grows with each season, over the years; -1 while no season runs.</summary>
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

    /// <summary>Begins the season whose days have come, or ends the last one.</summary>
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

    protected override void OnInit() => Object.Keep();

    protected override void OnFrame()
    {
        untilCheck -= Time.Delta;
        if (untilCheck <= 0 && IsInitialized) Check();
    }

    private void Check()
    {
        untilCheck = Period;
        if (!ProfileManager.IsTutorialCompleted) return;
        bool isNew = known != ProfileManager.Profile;
        known = ProfileManager.Profile;
        if (CurrentSeasonSettings?.IsActiveNow != true) ActivateNewSeason();
        else if (isNew) Profile.RecalculateBpLevel();
        if (CurrentSeasonSettings is { } season)
        {
            UpdateTokenRecovery(season);
            UpdateTokenPurchaseLimit(season);
        }
        if (isNew) Initialized.Raise();
    }

    /// <summary>One for each whole period; the rest of the time counts for the next one. With all tokens no time is saved up.</summary>
    private static void UpdateTokenRecovery(BpSeasonSettings season)
    {
        var now = TimeManager.UtcNow;
        var period = season.TokenRecoveryTime.TimeSpan;
        Profile.TokenResetTime = TimeManager.ClampToNow(Profile.TokenResetTime);
        var elapsed = now - Profile.TokenResetTime;
        if (Profile.TokensAmount >= season.LimitTokenBp) Profile.TokenResetTime = now;
        else if (Profile.TokenResetTime.IsMinValue()) Profile.RefillToken(0, now);
        else if (elapsed > period) Profile.RefillToken((int)Math.Min(elapsed.Ticks / period.Ticks, season.LimitTokenBp), now.AddTicks(-(elapsed.Ticks % period.Ticks)));
    }

    private static void UpdateTokenPurchaseLimit(BpSeasonSettings season)
    {
        Profile.PurchasesTokenResetTime = TimeManager.ClampToNow(Profile.PurchasesTokenResetTime);
        if (TimeManager.UtcNow - Profile.PurchasesTokenResetTime > season.ResetTimePurchasesTokens.TimeSpan) Profile.ResetLimitPurchasesToken();
    }
}
