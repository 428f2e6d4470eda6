using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// The clock of everything that has a date. It is set by the answer of a web site and then runs by itself, so that turning the device's clock doesn't
/// open a gift. Where no site may be asked, it is set by the device's clock.
/// </summary>
public sealed class TimeManager : SingleBehaviour<TimeManager>, IInitializableSystem
{
    private const string EnglishLetters = "dhms";

    /// <summary>Universal time when the engine's clock showed 0.</summary>
    private DateTime serverDate;
    private bool isChecking;

    /// <summary>For day, hour, minute and second in the player's language.</summary>
    public string localizedDateTimeLetters { get; private set; } = EnglishLetters;

    public string SystemName => "TimeManager";

    public bool IsInitialized { get; private set; }

    /// <summary>In the device's time zone, for days of the calendar. What takes its time is kept and compared in universal time: players travel, and summer time comes and goes.</summary>
    public static DateTime Now => UtcNow.ToLocalTime();

    /// <summary>By the device's clock until the trusted one is set.</summary>
    public static DateTime UtcNow => Exists && I.IsInitialized ? I.serverDate.AddSeconds(Time.UnscaledNow) : MachineTime;

    /// <summary>For when something began: once the clock was set back, it counts as begun now, so that nobody waits longer than at first.</summary>
    public static DateTime ClampToNow(DateTime start) => start > UtcNow ? UtcNow : start;

    /// <summary>Where there is nothing to trust more.</summary>
    [SuppressMessage("ApiDesign", "RS0030", Justification = "The one place that asks it for the game")]
    private static DateTime MachineTime => DateTime.UtcNow;

    /// <summary>Zero until the trusted clock is set.</summary>
    public static TimeSpan TimeSinceLaunch => Exists && I.IsInitialized ? UtcNow - I.LaunchTime() : TimeSpan.Zero;

    /// <summary>For whoever tries out what time brings: the clock is so far ahead of the trusted one.</summary>
    internal TimeSpan Ahead
    {
        get;
        set
        {
            serverDate += value - field;
            field = value;
            CountDay();
        }
    }

    /// <summary>When the application was started, moved by the profile's extra hours.</summary>
    public DateTime LaunchTime() => serverDate.AddHours(ProfileManager.Profile.ExtraTime);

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
        if (!paused && IsInitialized) StartSync();
    }

    private void StartSync()
    {
        if (!isChecking) StartRoutine(SyncRoutine());
    }

    private IEnumerator SyncRoutine()
    {
        isChecking = true;
        var sites = SiteProbe.Sites;
        if (sites.Count == 0) Set(MachineTime);
        else
        {
            bool received = false;
            for (int i = 0; !received; i = (i + 1) % sites.Count)
            {
                yield return SiteProbe.Ask(sites[i], answer =>
                {
                    if (answer.Headers.Date is not { } date) return;
                    Set(date.UtcDateTime);
                    received = true;
                });
            }
            yield return null;
        }
        isChecking = false;
    }

    private void Set(DateTime utc)
    {
        serverDate = utc.AddSeconds(-Time.UnscaledNow) + Ahead;
        IsInitialized = true;
        CountDay();
    }

    /// <summary>Once for each calendar day on which the game is played.</summary>
    private void CountDay()
    {
        if (!AppState.IsGameStarted) return;             // until then the player's profile isn't there
        var played = ProfileManager.Profile.TimeProfile;
        if (played.lastLogin.ToLocalTime().Date == Now.Date) return;   // a later one comes from a clock that was ahead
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
