using Kelthorn.Engine;
using Kelthorn.Profile;
using Kelthorn.Services;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>
/// Restarts the game with the latest cloud profile when the player returns after being away for a long time. Disabled by default, and not
/// used on desktop computers.
/// </summary>
public sealed class HotReloadOnReturnToApp : Script, IDebugLogger
{
    /// <summary>Default value of <see cref="MaxPause"/>, in seconds.</summary>
    private const float DefaultMaxPause = 20;

    /// <summary>Delay before the restart if the player isn't signed in to the cloud, in seconds.</summary>
    private const float OfflineDelay = 2;

    private double? pauseStart;
    private bool isReloading;

    /// <summary>Whether the game restarts when the player returns after being away for a long time.</summary>
    public static bool IsActive { get; private set; }

    /// <summary>How long the game can stay in the background without being restarted, in seconds.</summary>
    public static float MaxAppPause { get; private set; }

    /// <summary>
    /// Whether to restart the game when the player returns after being away for a long time. Also available as the static
    /// <see cref="IsActive"/>.
    /// </summary>
    public bool Active { get; init; }

    /// <summary>
    /// How long the game can stay in the background without being restarted, in seconds. Also available as the static
    /// <see cref="MaxAppPause"/>.
    /// </summary>
    public float MaxPause { get; init; } = DefaultMaxPause;

    /// <summary>
    /// Whether time in the background is currently ignored, because the player is signing in or an advert covers the game.
    /// </summary>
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
        IsActive = Active;
        MaxAppPause = MaxPause;
        if (!Active)
        {
            Object.Destroy();
            return;
        }

        Listen(() => SaveDataTransfer.SignInStarted += StartIgnoring, () => SaveDataTransfer.SignInStarted -= StartIgnoring);
        Listen(() => SaveDataTransfer.CloudSyncCompleted += StopIgnoring, () => SaveDataTransfer.CloudSyncCompleted -= StopIgnoring);
        RunByCondition(() => MobileAdsManager.Exists && MobileAdsManager.Instance.IsInitialized, () =>
        {
            MobileAdsManager.Instance.AdShowStarted += StartIgnoring;
            MobileAdsManager.Instance.AdShowEnded += StopIgnoring;
        });
    }

    protected override void OnPauseChanged(bool paused)
    {
        var start = pauseStart;
        pauseStart = null;                                  // an ignored pause must not be measured from the start of an earlier one
        if (IgnoreHotReload || !Active || isReloading || Stage.Scenes.Active.Name == nameof(SceneId.EntryPoint)) return;
        if (paused) pauseStart = Time.UnscaledNow;
        else if (Time.UnscaledNow - start > MaxPause) ReloadCloudData();
    }

    private void StartIgnoring() => IgnoreHotReload = true;

    private void StopIgnoring() => IgnoreHotReload = false;

    private void StopIgnoring(bool dataLoaded, bool cloudProfileApplied) => StopIgnoring();

    private void ReloadCloudData()
    {
        var cloud = SaveDataTransfer.I;
        this.LogDebug($"HotReloadOnReturnToApp:: ReloadCloudData isCloudAuthenticated = {cloud.IsAuthenticated}");
        isReloading = true;
        SceneLoader.UnloadCurrentScene();

        if (!cloud.IsAuthenticated)
        {
            RunDelayed(OfflineDelay, ReloadStartScene);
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
