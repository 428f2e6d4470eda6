namespace Kelthorn.Services;

public enum AdType
{
    /// <summary>The player asks for it, and gets something for watching it to its end.</summary>
    Reward = 0,

    /// <summary>Comes unasked, while pages change.</summary>
    Interstitial = 1,
}
