using System.Collections;
using Kelthorn.Engine;
using Kelthorn.Services;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Finds out whether there is a way to the internet by asking a few well-known web sites in turn. Without such sites nobody is asked and the game counts as
/// connected: it plays offline as well.
/// </summary>
public sealed class NetwrokStateManager : SingleBehaviour<NetwrokStateManager>, IInitializableSystem
{
    /// <summary>Seconds that one site has to answer.</summary>
    public const int ProbeTimeout = SiteProbe.Timeout;

    private SceneObject block = null!;
    private Action? onConnected;
    private bool isChecking;

    /// <summary>Addresses, in the order in which they are asked.</summary>
    public static IReadOnlyList<string> ProbeSites { get => SiteProbe.Sites; set => SiteProbe.Sites = value; }

    public string SystemName => "NetwrokStateManager";

    public bool IsInitialized { get; private set; }

    /// <summary>What the last check has found.</summary>
    public bool IsConnected { get; private set; }

    /// <summary>From the beginning of a check until a site answers: also after a check that found nothing.</summary>
    public bool IsWaitingForConnection { get; private set; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.NetworkStateManagerInitializing);
        CheckConnection(null, 0);
    }

    /// <summary>Checks, and asks the player to try again if there is no connection. A check that runs already goes on.</summary>
    /// <param name="onConnected">Runs after each check that succeeds, until another action takes its place.</param>
    /// <param name="delay">Seconds of game time before the check begins.</param>
    public void CheckConnection(Action? onConnected = null, float delay = 0)
    {
        this.onConnected = onConnected;
        if (!isChecking) StartRoutine(CheckRoutine(delay, showPopup: true));
    }

    public void AddConnectedListener(Action listener) => onConnected += listener;

    public void RetryCheck() => CheckConnection(onConnected, 1);

    /// <summary>Checks again and again without troubling the player. Run it on a task runner, and stop it there.</summary>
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
        block = Canvas.Create("Connection check", order: 40).Object;
        block.Keep();
        block.Add<HitArea>();
        block.SetActive(false);
    }

    protected override void CleanUp() => block.Destroy();

    private IEnumerator CheckRoutine(float delay, bool showPopup)
    {
        isChecking = IsWaitingForConnection = true;
        if (delay > 0) yield return Wait.Seconds(delay);
        if (showPopup) block.SetActive(true);
        if (ProbeSites.Count == 0) Connect();
        foreach (string site in ProbeSites)
        {
            if (IsWaitingForConnection) yield return SiteProbe.Ask(site, _ => Connect());
        }
        if (IsWaitingForConnection)
        {
            IsConnected = false;
            if (showPopup) OverlayPopupController.I.ShowPopup(OverlayPopupType.NoInternet, (Action)RetryCheck);
        }
        else if (showPopup) block.SetActive(false);
        isChecking = false;
    }

    private void Connect()
    {
        IsConnected = IsInitialized = true;
        IsWaitingForConnection = false;
        onConnected.Raise();
    }
}
