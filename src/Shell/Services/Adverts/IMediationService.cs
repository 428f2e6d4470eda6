namespace Kelthorn.Services;

/// <summary>
/// External service that provides adverts from many ad networks. It may respond late, twice or not at all, but always on the main thread.
/// </summary>
public interface IMediationService
{
    event Action? Initialized;

    /// <summary>Raised when an advert has been loaded.</summary>
    event Action<AdType>? Ready;

    event Action<AdType, AdFailure>? LoadFailed;

    /// <summary>Raised when an advert has become visible.</summary>
    event Action<AdType>? Opened;

    event Action<AdType, AdFailure>? ShowFailed;

    /// <summary>Raised when an advert has closed. The second argument is the name of the ad network that provided it.</summary>
    event Action<AdType, string>? Closed;

    /// <summary>
    /// Raised when the player has earned the reward for watching an advert. This can happen before the advert closes or shortly afterwards.
    /// </summary>
    event Action? Rewarded;

    /// <summary>
    /// Raised when an advert has generated revenue. The arguments are the ad network, the ad unit ID and the revenue in US dollars.
    /// </summary>
    event Action<string, string, double>? Earned;

    void Initialize();

    void Load(AdType type);

    bool IsReady(AdType type);

    void Show(AdType type, string placement);

    void SetPaused(bool isPaused);
}
