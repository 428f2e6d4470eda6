using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Services;

/// <summary>
/// Asks the player before a server gets anything of him: once, and again if it is another server. Without one there is no question. Whoever doesn't want it plays
/// all the same; those servers are left alone then.
/// </summary>
public sealed class GDPRManager : IInitializableSystem
{
    private const string Accepted = "PolicyAccepted";

    private string servers = "";

    public string SystemName => "GDPRManager";

    public bool IsInitialized { get; private set; }

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.GdprManagerInitializing);
        servers = string.Join(", ", ClientSettings.Current.FindPlayerServers());
        if (servers == "" || Preferences.GetString(Accepted) == servers) GoOn();
        else OverlayPopupController.I.ShowPopup(OverlayPopupType.GDPR, servers, (Action)AcceptPolicy, (Action)Decline);
    }

    private void AcceptPolicy()
    {
        Preferences.SetString(Accepted, servers);
        Preferences.Flush();
        GoOn();
    }

    private void Decline()
    {
        ClientSettings.DisablePlayerServers();
        GoOn();
    }

    private void GoOn()
    {
        IsInitialized = true;
        Stage.Current.Platform.FrameRate = ProfileManager.Profile.TargetFPS;
    }
}
