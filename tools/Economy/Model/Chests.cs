namespace Kelthorn.Tools.Economy.Model;

/// <summary>Chests hold things to wear, to stick on the flag and to say, and dust for those already owned.</summary>
internal static class Chests
{
    private const int BulkSize = 5, BulkDiscount = 15; // in hundredths

    private static readonly Rarity[] rarities = Enum.GetValues<Rarity>();

    /// <param name="Chances">For one card to be of that rarity.</param>
    /// <param name="Sure">Further cards that are always of that rarity.</param>
    /// <param name="Gems">The price in the shop.</param>
    /// <param name="Goals">After so many opened chests a reward of its own.</param>
    private sealed record Plan(ChestKind Type, int Cards, float[] Chances, int[] Sure, int Dust, int Gems, int[] Goals);

    private static readonly Plan[] plans =
    [
        new(ChestKind.Chest1, 2, [0, 0.25f, 0, 0], [0, 0, 0, 0], 8, 30, [10, 25, 50]),
        new(ChestKind.Chest2, 3, [0, 0.3f, 0.06f, 0], [0, 0, 0, 0], 15, 60, [8, 20, 40]),
        new(ChestKind.Chest3, 4, [0, 0.35f, 0.1f, 0.015f], [0, 1, 0, 0], 30, 120, [6, 15, 30]),
        new(ChestKind.Chest4, 5, [0, 0.4f, 0.15f, 0.05f], [0, 0, 1, 0], 60, 250, [4, 10, 20]),
        new(ChestKind.Chest_tutor, 1, [0, 0, 0, 0], [0, 0, 0, 0], 0, 0, []),
        new(ChestKind.Chest_tutor_lvlUP, 1, [0, 0, 0, 0], [0, 0, 0, 0], 0, 0, []),
    ];

    public static readonly Dictionary<ChestKind, ChestSettings> All = plans.Select(Make).ToDictionary(c => c._ChestType);

    public static PityData Pity(Rarity rarity) => rarity switch
    {
        Rarity.Normal => new(1, 1, [0]),
        Rarity.Rare => new(3, 5, [0, 8, 16, 30]),
        Rarity.Epic => new(6, 10, [0, 3, 6, 10, 15, 20, 30]),
        _ => new(12, 18, [0, 1, 2, 3, 4, 5, 6, 8, 10, 12, 15, 20]),
    };

    private static ChestSettings Make(Plan plan)
    {
        ChestRewardItemData[] pool = [.. Item.All.Where(i => i.Drops && Holds(plan, i)).Select(Entry)];
        int bulkPrice = Costs.Nice(plan.Gems * BulkSize * (1 - BulkDiscount / 100f));
        return new(
            _RandomFunctionWriteInLog: false,
            _Sprite: $"Chests/{plan.Type}",
            _RewardOpeningView: "ChestOpening",
            _NameLabel: plan.Type.ToString(),
            _CardsNumber: plan.Cards,
            _ChestType: plan.Type,
            _RaritySetting: rarities.ToDictionary(r => r, r => Rule(plan, r)),
            _Chest3dTemplate: $"Chests/{plan.Type}",
            _DisplayedCardNumber: plan.Cards + plan.Sure.Sum(),
            _milestones: new(plan.Goals.Length > 0, [.. plan.Goals.Select((goal, i) => Goal(plan, goal, i))], [ItemKind.Emoji, ItemKind.Phrase]),
            _PriceInShop: plan.Gems,
            _NumOfSellingX: BulkSize,
            _PriceForX: bulkPrice,
            _DiscountForX: plan.Gems == 0 ? 0 : 100 - (int)MathF.Ceiling(100f * bulkPrice / (plan.Gems * BulkSize)),
            _SpriteGenerationTemplate: $"Chests/{plan.Type}",
            _DelayBeforeRender: 0,
            _RewardItems: pool,
            _DefaultSelectedItems: [.. pool.Where(IsShown).OrderByDescending(i => i._rarityType).Take(2)]);
    }

    /// <summary>What makes the best picture beside the chest.</summary>
    private static bool IsShown(ChestRewardItemData item) => item._customizeType is ItemKind.Hat or ItemKind.Bow;

    private static bool Holds(Plan plan, Item item) => plan.Type switch
    {
        ChestKind.Chest_tutor => item.Kind == ItemKind.Hat && item.Rarity == Rarity.Normal,
        ChestKind.Chest_tutor_lvlUP => item.Kind == ItemKind.Sticker && item.Rarity == Rarity.Normal,
        _ => item.Rarity == Rarity.Normal || plan.Chances[(int)item.Rarity!] > 0,
    };

    private static ChestRewardItemData Entry(Item item) => new(
        _customizeType: item.Kind,
        _itemType: item.Number,
        _sprite: $"Items/{item.Name}",
        _previewAnimation: null,
        _namePhrase: item.Kind == ItemKind.Phrase ? item.Name : null,
        _isDoubleProtected: item.Rarity >= Rarity.Epic,
        _rarityType: item.Rarity!.Value);

    /// <summary>The dearer chests reward their goals one rarity higher.</summary>
    private static GoalData Goal(Plan plan, int goal, int index) =>
        new(goal, (Rarity)Math.Min((int)Rarity.Legendary, index + (plan.Cards > 3 ? 1 : 0)));

    private static ChestSettingData Rule(Plan plan, Rarity rarity) => new(
        Chance: plan.Chances[(int)rarity],
        GuaranteedRarityCard: plan.Sure[(int)rarity],
        repeatSettings: rarity switch { Rarity.Normal => [0.6f, 0.5f], Rarity.Rare => [0.5f], _ => [] },
        ControlledResource: plan.Dust == 0 ? [] : new() { [ItemKind.Dust] = Dust(plan.Dust, rarity) });

    private static ResourceControlledSetting Dust(int least, Rarity rarity) => new(
        Value: least * (int)MathF.Pow(3, (int)rarity),
        isGuaranteed: false,
        Chance: rarity switch { Rarity.Normal => 1, Rarity.Rare => 0.15f, Rarity.Epic => 0.04f, _ => 0.01f },
        isPityTimer: rarity > Rarity.Normal);
}
