namespace Kelthorn.Tools.Economy.Model;

/// <summary>Chests, which contain customisation items and dust. Players receive dust for items that they already own.</summary>
internal static class Chests
{
    /// <summary>Number of chests in a discounted pack.</summary>
    private const int PackSize = 5;

    /// <summary>Discount on a pack of chests, in percent.</summary>
    private const int PackDiscount = 15;

    /// <summary>The values from which a chest's settings are generated.</summary>
    /// <param name="Type">Type of the chest.</param>
    /// <param name="RandomItems">Number of items whose rarity is random.</param>
    /// <param name="Chances">Chance of each rarity for a random item. 0 for Normal, because all remaining items are Normal.</param>
    /// <param name="GuaranteedItems">Number of additional guaranteed items of each rarity.</param>
    /// <param name="MinDust">Minimum amount of dust, or 0 if the chest contains none.</param>
    /// <param name="Price">Price in the shop, in gems.</param>
    /// <param name="Goals">Milestones at which the player receives a bonus item, as total numbers of chests of this type bought.</param>
    private sealed record Plan(ChestType Type, int RandomItems, float[] Chances, int[] GuaranteedItems, int MinDust, int Price, int[] Goals);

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

    /// <summary>Returns the rules for a rarity's pity timer, which raises the chance of that rarity until it drops.</summary>
    public static PityData Pity(RarityType rarity) => rarity switch
    {
        RarityType.Normal => new(1, 1, [0]),
        RarityType.Rare => new(3, 5, [0, 8, 16, 30]),
        RarityType.Epic => new(6, 10, [0, 3, 6, 10, 15, 20, 30]),
        _ => new(12, 18, [0, 1, 2, 3, 4, 5, 6, 8, 10, 12, 15, 20]),
    };

    private static ChestSettings Make(Plan plan)
    {
        ChestRewardItemData[] pool = [.. CustomizationItem.All.Where(i => i.CanDrop && CanContain(plan, i)).Select(Entry)];
        int packPrice = UpgradeCosts.RoundToReadable(plan.Price * PackSize * (1 - PackDiscount / 100f));
        return new(
            _RandomFunctionWriteInLog: false,
            _Sprite: $"Chests/{plan.Type}",
            _NameLabel: plan.Type.ToString(),
            _CardsNumber: plan.RandomItems,
            _ChestType: plan.Type,
            _RaritySetting: UpgradeCosts.Rarities.ToDictionary(r => r, r => Rule(plan, r)),
            _DisplayedCardNumber: plan.RandomItems + plan.GuaranteedItems.Sum() + (plan.MinDust > 0 ? 1 : 0),
            _milestones: new(
                plan.Goals.Length > 0,
                [.. plan.Goals.Select((goal, i) => Goal(plan, goal, i))],
                [CustomizeItemType.Emoji, CustomizeItemType.Phrase]),
            _PriceInShop: plan.Price,
            _NumOfSellingX: PackSize,
            _PriceForX: packPrice,
            _DiscountForX: plan.Price == 0 ? 0 : 100 - (int)MathF.Ceiling(100f * packPrice / (plan.Price * PackSize)),
            _RewardItems: pool,
            _DefaultSelectedItems: [.. pool.Where(IsPreviewItem).OrderByDescending(i => i._rarityType).Take(2)]);
    }

    /// <summary>
    /// Whether the item is suitable for the preview next to the chest. By default, an archer wears the two rarest suitable items there.
    /// </summary>
    private static bool IsPreviewItem(ChestRewardItemData item) => item._customizeType is CustomizeItemType.Hat or CustomizeItemType.Bow;

    private static bool CanContain(Plan plan, CustomizationItem item) => plan.Type switch
    {
        ChestType.Chest_tutor => item.Kind == CustomizeItemType.Hat && item.Rarity == RarityType.Normal,
        ChestType.Chest_tutor_lvlUP => item.Kind == CustomizeItemType.Sticker && item.Rarity == RarityType.Normal,
        _ => item.Rarity == RarityType.Normal || plan.Chances[(int)item.Rarity!] > 0,
    };

    private static ChestRewardItemData Entry(CustomizationItem item) => new(
        _customizeType: item.Kind,
        _itemType: item.Number,
        _sprite: $"Items/{item.Name}",
        _previewAnimation: null,
        _isDoubleProtected: item.Rarity >= RarityType.Epic,
        _rarityType: item.Rarity!.Value);

    /// <summary>
    /// Creates a milestone that rewards players for buying chests. Each milestone gives a rarer item than the previous one, up to the
    /// rarest that the chest can contain. Large chests start one rarity higher.
    /// </summary>
    /// <param name="plan">Values of the chest type.</param>
    /// <param name="goal">Number of chests that the player has to buy.</param>
    /// <param name="index">Index of the milestone.</param>
    private static GoalData Goal(Plan plan, int goal, int index) =>
        new(goal, (RarityType)Math.Min(Array.FindLastIndex(plan.Chances, static chance => chance > 0), index + (plan.RandomItems > 3 ? 1 : 0)));

    private static ChestSettingData Rule(Plan plan, RarityType rarity) => new(
        Chance: plan.Chances[(int)rarity],
        GuaranteedRarityCard: plan.GuaranteedItems[(int)rarity],
        repeatSettings: rarity switch { RarityType.Normal => [0.6f, 0.5f], RarityType.Rare => [0.5f], _ => [] },
        ControlledResource: plan.MinDust == 0 ? [] : new() { [CustomizeItemType.Dust] = Dust(plan.MinDust, rarity) });

    /// <summary>Creates the rules for the dust in a chest. The amount triples with each rarity.</summary>
    /// <param name="minAmount">Amount of dust for Normal rarity.</param>
    /// <param name="rarity">Rarity of the dust.</param>
    private static ResourceControlledSetting Dust(int minAmount, RarityType rarity) => new(
        Value: minAmount * (int)MathF.Pow(3, (int)rarity),
        isGuaranteed: false,
        Chance: rarity switch { RarityType.Normal => 1, RarityType.Rare => 0.15f, RarityType.Epic => 0.04f, _ => 0.01f },
        isPityTimer: rarity > RarityType.Normal);
}
