namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Checks the settings for gifts and chests.</summary>
internal static class ParcelRules
{
    /// <summary>Required length of the arena bonus lists. Index 0 is unused, because arenas are numbered from 1.</summary>
    private const int ArenaBonusCount = 9;

    private static readonly string[] rarities = [.. UpgradeCosts.Rarities.Select(r => $"{r}")];

    public static IEnumerable<Rule> All(GameFiles files)
    {
        Node gifts = files.Settings("Meta/Gifts/GiftMainSettings"), chests = files.Settings("Meta/Chests/ChestMainSettings");
        Node[] stacks = gifts["_GiftStacks"].List;
        Node[] kinds = [.. Enum.GetNames<GiftType>().Select(g => files.Settings($"Meta/Gifts/{g}"))];
        return
        [
            .. Timers(gifts, "Resource", "Coins", "Gems", "Keys"),
            gifts.Check("there are at least two stacks of gifts, and none is empty",
                stacks.Length >= 2 && stacks.All(s => s["Gifts"].List.Length > 0)),
            new("Settings/Meta/Gifts", "every gift has a different name", kinds.Select(g => g["_NameLabel"].Text).Distinct().Count() == kinds.Length),
            .. kinds.SelectMany(OfGift),
            .. FirstUpgrade(files),
            .. Timers(chests, "Customize", "Dust"),
            .. chests["_ChestsInGame"].Texts.SelectMany(path => OfChest(files.Settings(path))),
        ];
    }

    private static IEnumerable<Rule> Timers(Node settings, params string[] kinds)
    {
        static bool IsRight(Node? timer) => timer != null && timer["Progress"].List.Length > 0 && timer["Min"].Int <= timer["Max"].Int;

        return kinds.Select(kind =>
            settings.Check($"{kind}: every rarity has a pity timer", rarities.All(r => IsRight(settings["_PityTimers"][kind].Find(r)))));
    }

    private static IEnumerable<Rule> OfGift(Node gift)
    {
        Node[] coins = gift["_ArenaCoinsBonus"].List;
        yield return gift.Check("has a bonus for each arena",
            new[] { "_ArenaCardBonus", "_ArenaCoinsBonus", "_ArenaResourceBonus" }.All(b => gift[b].List.Length == ArenaBonusCount));
        yield return gift.Check("has a coin bonus for each rarity", coins.All(c => c["ExtraCoins"].Ints.Length == rarities.Length));
        yield return gift.Check("opens while one plays", gift["_Timer"].Float <= 15);

        int size = gift["_StackSize"].Int;
        yield return gift.Check("the stack size is at least 1", size > 0);
        foreach (string rarity in rarities)
        {
            Node range = gift["_RaritySetting"][rarity]["MinMax"];
            int value = gift["StackResourceValues"][rarity].Int;
            yield return gift.Check($"{rarity}: a stack's resources are within the range of its cards",
                value >= size * range["Min"].Int && value <= size * range["Max"].Int);
        }
    }

    private static IEnumerable<Rule> FirstUpgrade(GameFiles files)
    {
        Node second = files.UpgradeTables[0]["Levels"][1];
        Node gift = files.Settings("Meta/Gifts/Gift_tutor"), start = files.Settings("StartProfileSettings");
        Node cards = gift["_RaritySetting"]["Normal"]["ControlledResource"][files.ArrowType(ArrowheadType.Shard)["UpgradeResource"].Text];
        int coins = start["resources"].List.Where(r => r["Resource"].Text == "Coins").Sum(r => r["Value"].Int);
        yield return gift.Check("contains the cards for the first upgrade",
            cards["Chance"].Float >= 1 && cards["Value"].Int >= second["CorrespondingResourceCost"].Int);
        yield return start.Check("a new player has the coins for the first upgrade", coins >= second["CoinsCost"].Int);
    }

    private static IEnumerable<Rule> OfChest(Node chest)
    {
        Node[] pool = chest["_RewardItems"].List;
        bool Holds(string rarity) => pool.Any(i => i["_rarityType"].Text == rarity);

        yield return chest.Check("has settings for every rarity", rarities.All(r => chest["_RaritySetting"].Find(r) != null));
        yield return chest.Check("contains normal items", Holds("Normal") && chest["_CardsNumber"].Int > 0);
        yield return chest.Check("contains items of every rarity that can drop",
            rarities.All(r => chest["_RaritySetting"][r]["Chance"].Float == 0 || Holds(r)));
        yield return chest.Check("is also sold in packs", chest["_NumOfSellingX"].Int > 1);
        yield return chest.Check("milestones are in ascending order", chest["_milestones"]["Goals"].List.Select(g => g["Goal"].Float).Ascends());
        yield return chest.Check("contains an item for every milestone", chest["_milestones"]["Goals"].List.All(g => Holds(g["RewardRarityType"].Text)));
        yield return chest.Check("contains nothing that every player owns", !pool.Any(IsDefault));
        if (chest["_ChestType"].Text == "Chest_tutor")
        {
            yield return chest.Check("the first chest contains only hats", pool.All(i => i["_customizeType"].Text == "Hat"));
        }
    }

    /// <summary>
    /// Whether this is a default item, which all players own. Default items have ID 0. For hats, glasses and beards, ID 1 is also a default
    /// and stands for wearing none.
    /// </summary>
    private static bool IsDefault(Node item)
    {
        var type = item["_customizeType"].Enum<CustomizeItemType>();
        bool canBeMissing = type is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard;
        return item["_itemType"].Int <= (canBeMissing ? 1 : 0);
    }
}
