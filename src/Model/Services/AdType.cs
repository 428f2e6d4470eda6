namespace Kelthorn.Services;

public enum AdType
{
    Reward = 0,
    Interstitial = 1,
}
