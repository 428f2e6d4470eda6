namespace Kelthorn.Tools.Economy.Model;

/// <summary>A reward in the format of the settings files.</summary>
/// <param name="RewardType">Type of the reward.</param>
/// <param name="_itemType">ID of the resource, gift or chest. For a customisation item, the ID of its kind.</param>
/// <param name="_itemSubType">Amount of the reward. For a customisation item, its ID within its kind.</param>
internal sealed record RewardDataSerialized(RewardType RewardType, int _itemType, int _itemSubType)
{
    /// <summary>Creates a reward that consists of the given amount of a resource.</summary>
    public static RewardDataSerialized ResourceReward(ResourceType resource, int amount) => new(RewardType.Resource, (int)resource, amount);

    /// <summary>Creates a reward with a single gift.</summary>
    public static RewardDataSerialized SingleReward(GiftType gift) => new(RewardType.Gift, (int)gift, 1);

    /// <summary>Creates a reward with a single chest.</summary>
    public static RewardDataSerialized SingleReward(ChestType chest) => new(RewardType.Chest, (int)chest, 1);

    /// <summary>Creates a reward with a customisation item.</summary>
    public static RewardDataSerialized ItemReward(CustomizationItem item) => new(RewardType.Customize, (int)item.Kind, item.Number);
}
