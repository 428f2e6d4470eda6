using Kelthorn.Rewards;

namespace Kelthorn.Menus;

/// <summary>Sounds that play when the player receives a resource.</summary>
internal static class ResourceSounds
{
    /// <summary>Returns the name of the sound for receiving a resource, or null if there is none.</summary>
    public static string? Of(ResourceType resource) => resource switch
    {
        ResourceType.Coins => "CoinsIncrease",
        ResourceType.Gems => "GemsIncrease",
        ResourceType.Keys => "KeysIncrease",
        ResourceType.Dust => "DustIncrease",
        _ => null,
    };
}
