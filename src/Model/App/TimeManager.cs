using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Trusted clock for all features that depend on the date. Gets the current time from a website and then keeps time by itself, so players
/// can't open gifts early by changing the device's clock. If no websites are configured, it uses the device's clock.
/// </summary>
public sealed class TimeManager : SingleBehaviour<TimeManager>, IInitializableSystem
{
    private const string EnglishLetters = "dhms";

    /// <summary>UTC time at which the engine's clock was 0.</summary>
    private DateTime utcAtEngineStart;
    private bool isChecking;

    /// <summary>Abbreviations for days, hours, minutes and seconds in the player's language, one letter each.</summary>
    public string localizedDateTimeLetters { get; private set; } = EnglishLetters;

    public string SystemName => "TimeManager";

    public bool IsInitialized { get; private set; }

    /// <summary>
    /// Current time in the player's time zone, for features that follow the calendar. Use <see cref="UtcNow"/> to store times and to
    /// measure durations, because time zones and daylight saving time change.
    /// </summary>
    public static DateTime Now => UtcNow.ToLocalTime();

    /// <summary>Current UTC time. Until the trusted time is known, this is the device's time.</summary>
    public static DateTime UtcNow => Exists && I.IsInitialized ? I.utcAtEngineStart.AddSeconds(Time.UnscaledNow) : MachineTime;

    /// <summary>
    /// Returns a countdown's start time, or the current time if the start is in the future. Without this limit, a countdown would take too
    /// long after the clock has been set back.
    /// </summary>
    public static DateTime ClampToNow(DateTime start) => start > UtcNow ? UtcNow : start;

    /// <summary>Current UTC time according to the device's clock. Only use it if there is no trusted time.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "The only place where the game reads the device's clock")]
    private static DateTime MachineTime => DateTime.UtcNow;

    /// <summary>Time since the application started, or zero until the trusted time is known.</summary>
    public static TimeSpan TimeSinceLaunch => Exists && I.IsInitialized ? UtcNow - I.LaunchTime() : TimeSpan.Zero;

    /// <summary>Offset added to the clock to test features that depend on the date. Positive values move the clock forward.</summary>
    internal TimeSpan DebugOffset
    {
        get;
        set
        {
            utcAtEngineStart += value - field;
            field = value;
            CountDay();
        }
    }

    /// <summary>
    /// Returns the UTC time at which the application started, plus the profile's <see cref="ProfileData.ExtraTime"/> for testing.
    /// </summary>
    public DateTime LaunchTime() => utcAtEngineStart.AddHours(ProfileManager.Profile.ExtraTime);

    public string FormatDaysToSeconds(TimeSpan span) => $"{FormatDaysToMinutes(span)} {span.Seconds}{localizedDateTimeLetters[3]}";

    public string FormatDaysToMinutes(TimeSpan span)
    {
        string letters = localizedDateTimeLetters;
        return $"{span.Days}{letters[0]} {span.Hours}{letters[1]} {span.Minutes}{letters[2]}";
    }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.TimeManagerInitializing);
        Listen(() => Localization.LanguageChanged += OnLanguageChanged, () => Localization.LanguageChanged -= OnLanguageChanged);
        var scenes = Stage.Scenes;
        Listen(() => scenes.SceneLoaded += OnSceneLoaded, () => scenes.SceneLoaded -= OnSceneLoaded);
        StartSync();
    }

    protected override void Construct() { }

    protected override void CleanUp() { }

    protected override void OnPauseChanged(bool paused)
    {
        if (paused) return;
        TimeZoneInfo.ClearCachedData();                     // the player may have travelled to another time zone
        if (IsInitialized) StartSync();
    }

    private void StartSync()
    {
        if (!isChecking) StartRoutine(SyncRoutine());
    }

    private IEnumerator SyncRoutine()
    {
        isChecking = true;
        var sites = SiteProbe.Sites;
        if (sites.Count == 0)
        {
            SetTime(MachineTime);
        }
        else
        {
            bool received = false;
            for (int i = 0; !received; i = (i + 1) % sites.Count)
            {
                yield return SiteProbe.SendRequest(sites[i], response =>
                {
                    if (response.Headers.Date is not { } date) return;
                    SetTime(date.UtcDateTime);
                    received = true;
                });
            }

            yield return null;
        }

        isChecking = false;
    }

    private void SetTime(DateTime utc)
    {
        utcAtEngineStart = utc.AddSeconds(-Time.UnscaledNow) + DebugOffset;
        IsInitialized = true;
        CountDay();
    }

    /// <summary>Increments the number of days on which the game was played, unless today has already been counted.</summary>
    private void CountDay()
    {
        if (!AppState.IsGameStarted) return;                // the profile isn't available before that
        var played = ProfileManager.Profile.TimeProfile;
        // Must be an exact comparison: a clock that was ahead may have left a later date.
        if (played.lastLogin.ToLocalTime().Date == Now.Date) return;
        if (!played.lastLogin.IsMinValue()) played.daysPlayed++;
        played.lastLogin = UtcNow;
    }

    private void OnSceneLoaded(Scene scene) => CountDay();

    private void OnLanguageChanged()
    {
        string letters = Localization.Get("lbl_endTimeEvent");
        localizedDateTimeLetters = letters.Length >= EnglishLetters.Length ? letters : EnglishLetters;
    }
}
