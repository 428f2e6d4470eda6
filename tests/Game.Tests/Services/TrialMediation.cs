using Kelthorn.Services;

namespace Kelthorn.Tests;

/// <summary>Ad service for tests. Provides adverts immediately, unless <see cref="Player"/> is null.</summary>
internal sealed class TrialMediation : IMediationService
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
    /// Returns whether the player watches an advert to the end, depending on its placement. If this is null, the service does nothing by
    /// itself, and the test has to call the <c>Raise</c> methods.
    /// </summary>
    public Func<string, bool>? Player { get; init; } = static _ => true;

    public List<string> Calls { get; } = [];

    /// <summary>Makes the game offer adverts from a new service, and loads the first one.</summary>
    /// <param name="player">
    /// Returns whether the player watches an advert to the end, depending on its placement. Pass null if they always do.
    /// </param>
    public static void Begin(Func<string, bool>? player = null) => Use(new() { Player = player ?? (static _ => true) });

    /// <summary>Makes the game offer adverts from the given service, and requests the first one.</summary>
    public static void Use(TrialMediation service)
    {
        var manager = MobileAdsManager.Instance;
        manager.Use(manager.Object.Add(new MediationIntegration(service)));
        manager.RewardedUnit.RequestLoad();
    }

    public void Initialize()
    {
        Calls.Add("initialize");
        if (Player is not null) AnswerInitialized();
    }

    public void Load(AdType type)
    {
        Calls.Add($"load {type}");
        if (Player is not null) AnswerReady(type);
    }

    public bool IsReady(AdType type) => ready.Contains(type);

    public void Show(AdType type, string placement)
    {
        Calls.Add($"show {placement}");
        if (Player is null) return;
        Opened?.Invoke(type);
        if (Player(placement)) AnswerRewarded();
        AnswerClosed(type);
    }

    public void SetPaused(bool isPaused) { }

    public void AnswerInitialized() => Initialized?.Invoke();

    public void AnswerReady(AdType type)
    {
        ready.Add(type);
        Ready?.Invoke(type);
    }

    public void AnswerLoadFailed(AdType type) => LoadFailed?.Invoke(type, new("7", "nothing there"));

    public void AnswerOpened(AdType type) => Opened?.Invoke(type);

    public void AnswerShowFailed(AdType type) => ShowFailed?.Invoke(type, new("8", "no picture"));

    public void AnswerRewarded() => Rewarded?.Invoke();

    public void AnswerEarned(double dollars) => Earned?.Invoke("network", "unit", dollars);

    public void AnswerClosed(AdType type)
    {
        ready.Remove(type);
        Closed?.Invoke(type, "network");
    }
}
