using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Ui;

namespace Kelthorn.Services;

/// <summary>
/// Asks players for consent before any server receives data about them, and again if the servers change. Players who decline can still play
/// without these servers, and are asked again the next time the game starts.
/// </summary>
public sealed class GDPRManager : IInitializableSystem
{
    /// <summary>Preference key for the list of servers that the player has agreed to.</summary>
    private const string AcceptedServersKey = "PolicyAccepted";

    /// <summary>Comma-separated host names of all servers that receive data about the player.</summary>
    private string servers = "";

    public string SystemName => "GDPRManager";

    public bool IsInitialized { get; private set; }

    private static Preferences Preferences => Stage.Current.Platform.Preferences;

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.GdprManagerInitializing);

        servers = string.Join(", ", ClientSettings.Current.FindPlayerServers());

        if (servers == "" || Preferences.GetString(AcceptedServersKey) == servers) FinishInitialization();
        else OverlayPopupController.I.ShowPopup(OverlayPopupType.GDPR, servers, (Action)AcceptPolicy, (Action)Decline);
    }

    private void AcceptPolicy()
    {
        Preferences.SetString(AcceptedServersKey, servers);
        Preferences.Flush();
        FinishInitialization();
    }

    private void Decline()
    {
        ClientSettings.DisablePlayerServers();
        FinishInitialization();
    }

    private void FinishInitialization()
    {
        IsInitialized = true;
        Stage.Current.Platform.FrameRate = ProfileManager.Profile.TargetFPS;
    }
}
