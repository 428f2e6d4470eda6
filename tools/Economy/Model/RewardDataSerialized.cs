namespace Kelthorn.Tools.Economy.Model;

/// <summary>A reward as settings hold it: numbers of its kind and of the thing, then its amount, or the number of something to wear.</summary>
internal sealed record RewardDataSerialized(RewardType RewardType, int _itemType, int _itemSubType)
{
    public static RewardDataSerialized Some(ResourceType what, int amount) => new(RewardType.Resource, (int)what, amount);
    public static RewardDataSerialized A(GiftType gift) => new(RewardType.Gift, (int)gift, 1);
    public static RewardDataSerialized A(ChestType chest) => new(RewardType.Chest, (int)chest, 1);
    public static RewardDataSerialized The(Item item) => new(RewardType.Customize, (int)item.Kind, item.Number);
}
