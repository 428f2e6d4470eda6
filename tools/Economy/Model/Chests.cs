namespace Kelthorn.Tools.Economy.Model;

/// <summary>Chests hold things to wear, to stick on the flag and to say, and dust for those already owned.</summary>
internal static class Chests
{
    private const int BulkSize = 5, BulkDiscount = 15; // in hundredths

    /// <param name="Chances">For one card to be of that rarity.</param>
    /// <param name="Sure">Further cards that are always of that rarity.</param>
    /// <param name="Gems">The price in the shop.</param>
    /// <param name="Goals">After so many opened chests a reward of its own.</param>
    private sealed record Plan(ChestType Type, int Cards, float[] Chances, int[] Sure, int Dust, int Gems, int[] Goals);

    private static readonly Plan[] plans =
    [
        new(ChestType.Chest1, 2, [0, 0.25f, 0, 0], [0, 0, 0, 0], 8, 30, [10, 25, 50]),
        new(ChestType.Chest2, 3, [0, 0.3f, 0.06f, 0], [0, 0, 0, 0], 15, 60, [8, 20, 40]),
        new(ChestType.Chest3, 4, [0, 0.35f, 0.1f, 0.015f], [0, 1, 0, 0], 30, 120, [6, 15, 30]),
        new(ChestType.Chest4, 5, [0, 0.4f, 0.15f, 0.05f], [0, 0, 1, 0], 60, 250, [4, 10, 20]),
        new(ChestType.Chest_tutor, 1, [0, 0, 0, 0], [0, 0, 0, 0], 0, 0, []),
        new(ChestType.Chest_tutor_lvlUP, 1, [0, 0, 0, 0], [0, 0, 0, 0], 0, 0, []),
    ];

    public static readonly Dictionary<ChestType, ChestSettings> All = plans.Select(Make).ToDictionary(c => c._ChestType);

    public static PityData Pity(RarityType rarity) => rarity switch
    {
        RarityType.Normal => new(1, 1, [0]),
        RarityType.Rare => new(3, 5, [0, 8, 16, 30]),
        RarityType.Epic => new(6, 10, [0, 3, 6, 10, 15, 20, 30]),
        _ => new(12, 18, [0, 1, 2, 3, 4, 5, 6, 8, 10, 12, 15, 20]),
    };

    private static ChestSettings Make(Plan plan)
    {
        ChestRewardItemData[] pool = [.. Item.All.Where(i => i.Drops && Holds(plan, i)).Select(Entry)];
        int bulkPrice = Costs.Nice(plan.Gems * BulkSize * (1 - BulkDiscount / 100f));
        return new(
            _RandomFunctionWriteInLog: false,
            _Sprite: $"Chests/{plan.Type}",
            _NameLabel: plan.Type.ToString(),
            _CardsNumber: plan.Cards,
            _ChestType: plan.Type,
            _RaritySetting: Costs.Rarities.ToDictionary(r => r, r => Rule(plan, r)),
            _DisplayedCardNumber: plan.Cards + plan.Sure.Sum() + (plan.Dust > 0 ? 1 : 0),
            _milestones: new(plan.Goals.Length > 0, [.. plan.Goals.Select((goal, i) => Goal(plan, goal, i))], [CustomizeItemType.Emoji, CustomizeItemType.Phrase]),
            _PriceInShop: plan.Gems,
            _NumOfSellingX: BulkSize,
            _PriceForX: bulkPrice,
            _DiscountForX: plan.Gems == 0 ? 0 : 100 - (int)MathF.Ceiling(100f * bulkPrice / (plan.Gems * BulkSize)),
            _RewardItems: pool,
            _DefaultSelectedItems: [.. pool.Where(IsShown).OrderByDescending(i => i._rarityType).Take(2)]);
    }

    /// <summary>What makes the best picture beside the chest.</summary>
    private static bool IsShown(ChestRewardItemData item) => item._customizeType is CustomizeItemType.Hat or CustomizeItemType.Bow;

    private static bool Holds(Plan plan, Item item) => plan.Type switch
    {
        ChestType.Chest_tutor => item.Kind == CustomizeItemType.Hat && item.Rarity == RarityType.Normal,
        ChestType.Chest_tutor_lvlUP => item.Kind == CustomizeItemType.Sticker && item.Rarity == RarityType.Normal,
        _ => item.Rarity == RarityType.Normal || plan.Chances[(int)item.Rarity!] > 0,
    };

    private static ChestRewardItemData Entry(Item item) => new(
        _customizeType: item.Kind,
        _itemType: item.Number,
        _sprite: $"Items/{item.Name}",
        _previewAnimation: null,
        _isDoubleProtected: item.Rarity >= RarityType.Epic,
        _rarityType: item.Rarity!.Value);

    /// <summary>The dearer chests reward their goals one rarity higher.</summary>
    private static GoalData Goal(Plan plan, int goal, int index) =>
        new(goal, (RarityType)Math.Min((int)RarityType.Legendary, index + (plan.Cards > 3 ? 1 : 0)));

    private static ChestSettingData Rule(Plan plan, RarityType rarity) => new(
        Chance: plan.Chances[(int)rarity],
        GuaranteedRarityCard: plan.Sure[(int)rarity],
        repeatSettings: rarity switch { RarityType.Normal => [0.6f, 0.5f], RarityType.Rare => [0.5f], _ => [] },
        ControlledResource: plan.Dust == 0 ? [] : new() { [CustomizeItemType.Dust] = Dust(plan.Dust, rarity) });

    private static ResourceControlledSetting Dust(int least, RarityType rarity) => new(
        Value: least * (int)MathF.Pow(3, (int)rarity),
        isGuaranteed: false,
        Chance: rarity switch { RarityType.Normal => 1, RarityType.Rare => 0.15f, RarityType.Epic => 0.04f, _ => 0.01f },
        isPityTimer: rarity > RarityType.Normal);
}
