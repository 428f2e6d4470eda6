using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Services;

/// <summary>Checks for updates when the game starts. Players whose version is too old must update before they can play.</summary>
public sealed class UpdateManager : IInitializableSystem, IDebugLogger
{
    /// <summary>Source of information about the latest release. Can be replaced in tests.</summary>
    internal static IUpdateService Service { get; set; } = new ReleaseFile();

    public string SystemName => "UpdateManager";

    public bool IsInitialized { get; private set; }

    public void Initialize()
    {
        AnalyticsAggregator.LogOneTimeEvent(AnalyticsEventType.UpdateManagerInitializing);
        CheckForUpdate();
    }

    private void CheckForUpdate()
    {
        this.LogDebug("UpdateManager:: Start Update Check");
        new AppUpdateChecker(Service).Check(OnNoUpdate, OnUpdateNeeded);
    }

    private void OnNoUpdate()
    {
        this.LogDebug("UpdateManager:: Update Check Completed");
        IsInitialized = true;
    }

    private void OnUpdateNeeded(AppRelease release)
    {
        this.LogDebug($"UpdateManager:: Update Available {release.Newest}");
        OverlayPopupController.I.ShowPopup(OverlayPopupType.UpdateRequired, (Action)(() =>
        {
            Stage.Current.Platform.OpenAddress(release.Page.AbsoluteUri);
            CheckForUpdate();
        }));
    }
}
