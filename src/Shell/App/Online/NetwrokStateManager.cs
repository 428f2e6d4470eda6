using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Checks the internet connection by sending requests to a few well-known websites, one after another. If <see cref="ProbeSites"/> is
/// empty, the game always counts as connected, because it can also be played offline.
/// </summary>
public sealed class NetwrokStateManager : SingleBehaviour<NetwrokStateManager>, IInitializableSystem
{
    /// <summary>How long to wait for each website to respond, in seconds.</summary>
    public const int ProbeTimeout = SiteProbe.Timeout;

    /// <summary>Invisible overlay that blocks input to the pages below until a check succeeds.</summary>
    private SceneObject inputBlocker = null!;
    private Action? onConnected;
    private bool isChecking;

    /// <summary>URLs of the websites that a connection check tries, in order. If empty, the game always counts as connected.</summary>
    public static IReadOnlyList<string> ProbeSites { get => SiteProbe.Sites; set => SiteProbe.Sites = value; }

    public string SystemName => "NetwrokStateManager";

    public bool IsInitialized { get; private set; }

    /// <summary>Whether the most recent check found an internet connection.</summary>
    public bool IsConnected { get; private set; }

    /// <summary>Whether a check has started but no website has responded yet. Stays true after a failed check.</summary>
    public bool IsWaitingForConnection { get; private set; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.NetworkStateManagerInitializing);
        CheckConnection(null, 0);
    }

    /// <summary>
    /// Checks the internet connection. If there is none, a popup asks the player to try again. Doesn't start a second check while one is
    /// running.
    /// </summary>
    /// <param name="onConnected">Called after every successful check, until another callback replaces it.</param>
    /// <param name="delay">Delay before the check starts, in seconds of game time.</param>
    public void CheckConnection(Action? onConnected = null, float delay = 0)
    {
        this.onConnected = onConnected;
        if (!isChecking) StartRoutine(CheckRoutine(delay, showPopup: true));
    }

    public void AddConnectedListener(Action listener) => onConnected += listener;

    public void RetryCheck() => CheckConnection(onConnected, 1);

    /// <summary>
    /// Checks the internet connection repeatedly without showing a popup. Never completes, so run it as a coroutine that can be stopped.
    /// </summary>
    /// <param name="period">Time between checks while there is a connection, in seconds of game time.</param>
    public IEnumerator MonitorConnection(float period)
    {
        onConnected = null;
        IsConnected = true;
        while (true)
        {
            if (!isChecking) yield return StartRoutine(CheckRoutine(0, showPopup: false));
            if (IsConnected) yield return Wait.Seconds(period);
            yield return null;
        }
    }

    protected override void Construct()
    {
        inputBlocker = Canvas.Create("Connection check", order: 40).Object;
        inputBlocker.MakePersistent();
        inputBlocker.Add<HitArea>();
        inputBlocker.SetActive(false);
    }

    protected override void CleanUp() => inputBlocker.Destroy();

    private IEnumerator CheckRoutine(float delay, bool showPopup)
    {
        isChecking = IsWaitingForConnection = true;
        if (delay > 0) yield return Wait.Seconds(delay);
        if (showPopup) inputBlocker.SetActive(true);

        if (ProbeSites.Count == 0) SetConnected();
        foreach (string site in ProbeSites)
        {
            if (IsWaitingForConnection) yield return SiteProbe.SendRequest(site, _ => SetConnected());
        }

        if (IsWaitingForConnection)
        {
            IsConnected = false;
            if (showPopup) OverlayPopupController.I.ShowPopup(OverlayPopupType.NoInternet, (Action)RetryCheck);
        }
        else if (showPopup)
        {
            inputBlocker.SetActive(false);
        }
        isChecking = false;
    }

    private void SetConnected()
    {
        IsConnected = IsInitialized = true;
        IsWaitingForConnection = false;
        onConnected.Raise();
    }
}
