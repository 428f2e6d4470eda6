using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Begins the game anew, with the profile as other devices have left it, when it stood still for long. On a desktop it is switched off.</summary>
public sealed class HotReloadOnReturnToApp : Script, IDebugLogger
{
    private const float DefaultMaxPause = 20, OfflineWait = 2;

    private double? pauseStart;
    private bool isReloading;

    /// <summary>Whether the feature is on.</summary>
    public static bool IsActive { get; private set; }

    /// <summary>Seconds that change nothing.</summary>
    public static float MaxAppPause { get; private set; }

    public bool Active { get; init; }

    public float MaxPause { get; init; } = DefaultMaxPause;

    /// <summary>While it is set, pauses are none: the player is signing in, or an advert lies over the game.</summary>
    public bool IgnoreHotReload
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            this.LogDebug($"HotReloadOnReturnToApp:: Set IgnoreHotReload {value}");
        }
    }

    protected override void OnStarted()
    {
        (IsActive, MaxAppPause) = (Active, MaxPause);
        if (!Active)
        {
            Object.Destroy();
            return;
        }
        Listen(() => SaveDataTransfer.SignInStarted += Ignore, () => SaveDataTransfer.SignInStarted -= Ignore);
        Listen(() => SaveDataTransfer.CloudSyncCompleted += Heed, () => SaveDataTransfer.CloudSyncCompleted -= Heed);
        RunByCondition(() => MobileAdsManager.Exists && MobileAdsManager.Instance.IsInitialized, () =>
        {
            MobileAdsManager.Instance.AdShowStarted += Ignore;
            MobileAdsManager.Instance.AdShowEnded += Heed;
        });
    }

    protected override void OnPauseChanged(bool paused)
    {
        var start = pauseStart;
        pauseStart = null;                                  // a pause that isn't timed must not count from an earlier one
        if (IgnoreHotReload || !Active || isReloading || Stage.Scenes.Active.Name == nameof(SceneId.EntryPoint)) return;
        if (paused) pauseStart = Time.UnscaledNow;
        else if (Time.UnscaledNow - start > MaxPause) ReloadCloudData();
    }

    private void Ignore() => IgnoreHotReload = true;

    private void Heed() => IgnoreHotReload = false;

    private void Heed(bool dataLoaded, bool cloudProfileApplied) => Heed();

    private void ReloadCloudData()
    {
        var cloud = SaveDataTransfer.I;
        this.LogDebug($"HotReloadOnReturnToApp:: ReloadCloudData isCloudAuthenticated = {cloud.IsAuthenticated}");
        isReloading = true;
        SceneLoader.UnloadCurrentScene();
        if (!cloud.IsAuthenticated)
        {
            RunDelayed(OfflineWait, ReloadStartScene);
            return;
        }
        SaveDataTransfer.CloudSyncCompleted += OnCloudDataProcessCompleted;
        cloud.LoadFromCloud();
    }

    private void OnCloudDataProcessCompleted(bool dataLoaded, bool cloudProfileApplied)
    {
        this.LogDebug("HotReloadOnReturnToApp:: OnCloudDataProcessCompleted");
        SaveDataTransfer.CloudSyncCompleted -= OnCloudDataProcessCompleted;
        ReloadStartScene();
    }

    private void ReloadStartScene()
    {
        this.LogDebug("HotReloadOnReturnToApp:: ReloadStartScene");
        isReloading = false;
        SceneLoader.ReloadStart();
    }
}
