namespace Kelthorn.Tools.Economy.Model;

// A chest as its settings file holds it. The simulated players open the very same ones.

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

/// <summary>One thing in the pool of a chest. _itemType is its number.</summary>
internal sealed record ChestRewardItemData(
    CustomizeItemType _customizeType,
    int _itemType,
    string _sprite,
    string? _previewAnimation,
    bool _isDoubleProtected,
    RarityType _rarityType);
