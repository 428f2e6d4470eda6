using Kelthorn.Services;

namespace Kelthorn.Tests;

/// <summary>Ad service for tests. Provides adverts immediately, unless <see cref="IsWatchedToEnd"/> is null.</summary>
internal sealed class FakeAdService : IMediationService
{
    private readonly HashSet<AdType> ready = [];

    public event Action? Initialized;

    public event Action<AdType>? Ready;

    public event Action<AdType, AdFailure>? LoadFailed;

    public event Action<AdType>? Opened;

    public event Action<AdType, AdFailure>? ShowFailed;

    public event Action<AdType, string>? Closed;

    public event Action? Rewarded;

    public event Action<string, string, double>? Earned;

    /// <summary>
    /// Decides whether the player watches an advert to the end. Takes the advert's placement, such as "quest_update". If this is null, the
    /// service does nothing until the test calls one of the <c>Raise</c> methods.
    /// </summary>
    public Func<string, bool>? IsWatchedToEnd { get; init; } = static _ => true;

    public List<string> Calls { get; } = [];

    /// <summary>Enables adverts from a new fake service and loads the first one.</summary>
    /// <param name="isWatchedToEnd">
    /// Takes an advert's placement and returns whether the player watches the advert to the end. Pass null if they always do.
    /// </param>
    public static void EnableAdverts(Func<string, bool>? isWatchedToEnd = null) => Use(new() { IsWatchedToEnd = isWatchedToEnd ?? (static _ => true) });

    /// <summary>Enables adverts from the given service and requests the first one.</summary>
    public static void Use(FakeAdService service)
    {
        var manager = MobileAdsManager.Instance;
        manager.Use(manager.Object.Add(new MediationIntegration(service)));
        manager.RewardedUnit.RequestLoad();
    }

    public void Initialize()
    {
        Calls.Add("initialize");
        if (IsWatchedToEnd is not null) RaiseInitialized();
    }

    public void Load(AdType type)
    {
        Calls.Add($"load {type}");
        if (IsWatchedToEnd is not null) RaiseReady(type);
    }

    public bool IsReady(AdType type) => ready.Contains(type);

    public void Show(AdType type, string placement)
    {
        Calls.Add($"show {placement}");
        if (IsWatchedToEnd is null) return;
        Opened?.Invoke(type);
        if (IsWatchedToEnd(placement)) RaiseRewarded();
        RaiseClosed(type);
    }

    public void SetPaused(bool isPaused) { }

    public void RaiseInitialized() => Initialized?.Invoke();

    public void RaiseReady(AdType type)
    {
        ready.Add(type);
        Ready?.Invoke(type);
    }

    public void RaiseLoadFailed(AdType type) => LoadFailed?.Invoke(type, new("7", "nothing there"));

    public void RaiseOpened(AdType type) => Opened?.Invoke(type);

    public void RaiseShowFailed(AdType type) => ShowFailed?.Invoke(type, new("8", "no picture"));

    public void RaiseRewarded() => Rewarded?.Invoke();

    public void RaiseEarned(double dollars) => Earned?.Invoke("network", "unit", dollars);

    public void RaiseClosed(AdType type)
    {
        ready.Remove(type);
        Closed?.Invoke(type, "network");
    }
}
