namespace Kelthorn.Tools.Economy.Model;

/// <summary>A reward as settings hold it: numbers of its kind and of the thing, then its amount, or the number of something to wear.</summary>
internal sealed record RewardDataSerialized(RewardKind RewardType, int _itemType, int _itemSubType)
{
    public static RewardDataSerialized Some(Resource what, int amount) => new(RewardKind.Resource, (int)what, amount);
    public static RewardDataSerialized A(GiftKind gift) => new(RewardKind.Gift, (int)gift, 1);
    public static RewardDataSerialized A(ChestKind chest) => new(RewardKind.Chest, (int)chest, 1);
    public static RewardDataSerialized The(Item item) => new(RewardKind.Customize, (int)item.Kind, item.Number);
}
