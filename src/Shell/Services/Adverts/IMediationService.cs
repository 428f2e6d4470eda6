namespace Kelthorn.Services;

/// <summary>What the game needs of a service that gets adverts from many networks. It may answer late, twice or never, but always on the game's own thread.</summary>
public interface IMediationService
{
    event Action? Initialized;

    event Action<AdType>? Ready;

    event Action<AdType, AdFailure>? LoadFailed;

    event Action<AdType>? Opened;

    event Action<AdType, AdFailure>? ShowFailed;

    /// <summary>With the network that it came from.</summary>
    event Action<AdType, string>? Closed;

    /// <summary>The player has seen enough; this may come before the advert closes or right after.</summary>
    event Action? Rewarded;

    /// <summary>Network, ad unit, and what the advert has earned in dollars.</summary>
    event Action<string, string, double>? Earned;

    void Initialize();

    void Load(AdType type);

    bool IsReady(AdType type);

    void Show(AdType type, string placement);

    void SetPaused(bool isPaused);
}
