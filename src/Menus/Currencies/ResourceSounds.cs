using Kelthorn.Rewards;

namespace Kelthorn.Menus;

/// <summary>How it sounds when a resource comes in.</summary>
internal static class ResourceSounds
{
    /// <summary>Null for what comes silently.</summary>
    public static string? Of(ResourceType resource) => resource switch
    {
        ResourceType.Coins => "CoinsIncrease",
        ResourceType.Gems => "GemsIncrease",
        ResourceType.Keys => "KeysIncrease",
        ResourceType.Dust => "DustIncrease",
        _ => null,
    };
}
