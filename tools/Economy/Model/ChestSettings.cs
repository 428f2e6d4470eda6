namespace Kelthorn.Tools.Economy.Model;

// Contents of a chest's settings file. The simulated players open chests with exactly these settings.

internal sealed record ChestSettings(
    bool _RandomFunctionWriteInLog,
    string _Sprite,
    string _NameLabel,
    int _CardsNumber,
    ChestType _ChestType,
    Dictionary<RarityType, ChestSettingData> _RaritySetting,
    int _DisplayedCardNumber,
    MilestoneData _milestones,
    int _PriceInShop,
    int _NumOfSellingX,
    int _PriceForX,
    int _DiscountForX,
    ChestRewardItemData[] _RewardItems,
    ChestRewardItemData[] _DefaultSelectedItems);

internal sealed record ChestSettingData(
    float Chance,
    int GuaranteedRarityCard,
    float[] repeatSettings,
    Dictionary<CustomizeItemType, ResourceControlledSetting> ControlledResource);

internal sealed record MilestoneData(bool isEnabled, GoalData[] Goals, CustomizeItemType[] _BlockCustomizeType);

internal sealed record GoalData(int Goal, RarityType RewardRarityType);

/// <summary>A customisation item that a chest can contain. <c>_itemType</c> is the item's ID within its kind.</summary>
internal sealed record ChestRewardItemData(
    CustomizeItemType _customizeType,
    int _itemType,
    string _sprite,
    string? _previewAnimation,
    bool _isDoubleProtected,
    RarityType _rarityType);
