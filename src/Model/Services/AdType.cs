namespace Kelthorn.Services;

public enum AdType
{
    /// <summary>An advert that the player chooses to watch for a reward. It has to be watched to the end.</summary>
    Reward = 0,

    /// <summary>An advert that the game shows by itself during a page transition.</summary>
    Interstitial = 1,
}
