namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Gifts and chests.</summary>
internal static class ParcelRules
{
    private const int ArenasAndNone = 9;

    private static readonly string[] rarities = [.. Costs.Rarities.Select(r => $"{r}")];

    public static IEnumerable<Rule> All(GameFiles files)
    {
        Node gifts = files.Settings("Meta/Gifts/GiftMainSettings"), chests = files.Settings("Meta/Chests/ChestMainSettings");
        Node[] stacks = gifts["_GiftStacks"].List, kinds = [.. Enum.GetNames<GiftType>().Select(g => files.Settings($"Meta/Gifts/{g}"))];
        return
        [
            .. Timers(gifts, "Resource", "Coins", "Gems", "Keys"),
            gifts.Keeps("the first block of gifts and at least one more, none empty",
                stacks.Length >= 2 && stacks.All(s => s["Gifts"].List.Length > 0)),
            new("Settings/Meta/Gifts", "gift names differ", kinds.Select(g => g["_NameLabel"].Text).Distinct().Count() == kinds.Length),
            .. kinds.SelectMany(OfGift),
            .. FirstUpgrade(files),
            .. Timers(chests, "Customize", "Dust"),
            .. chests["_ChestsInGame"].Texts.SelectMany(path => OfChest(files.Settings(path))),
        ];
    }

    private static IEnumerable<Rule> Timers(Node settings, params string[] kinds)
    {
        static bool IsRight(Node? timer) => timer != null && timer["Progress"].List.Length > 0 && timer["Min"].Int <= timer["Max"].Int;
        return kinds.Select(kind => settings.Keeps($"timers for {kind}", rarities.All(r => IsRight(settings["_PityTimers"][kind].Find(r)))));
    }

    private static IEnumerable<Rule> OfGift(Node gift)
    {
        Node[] coins = gift["_ArenaCoinsBonus"].List;
        yield return gift.Keeps("a bonus for each arena",
            new[] { "_ArenaCardBonus", "_ArenaCoinsBonus", "_ArenaResourceBonus" }.All(b => gift[b].List.Length == ArenasAndNone));
        yield return gift.Keeps("coins for each rarity", coins.All(c => c["ExtraCoins"].Ints.Length == rarities.Length));
        yield return gift.Keeps("opens while one plays", gift["_Timer"].Float <= 15);

        int size = gift["_StackSize"].Int;
        yield return gift.Keeps("stacks are not empty", size > 0);
        foreach (string rarity in rarities)
        {
            Node range = gift["_RaritySetting"][rarity]["MinMax"];
            int value = gift["StackResourceValues"][rarity].Int;
            yield return gift.Keeps($"{rarity}: a stack holds what its cards can",
                value >= size * range["Min"].Int && value <= size * range["Max"].Int);
        }
    }

    private static IEnumerable<Rule> FirstUpgrade(GameFiles files)
    {
        Node second = files.UpgradeTables[0]["Levels"][1];
        Node gift = files.Settings("Meta/Gifts/Gift_tutor"), start = files.Settings("StartProfileSettings");
        Node cards = gift["_RaritySetting"]["Normal"]["ControlledResource"][files.ArrowType(ArrowheadType.Shard)["UpgradeResource"].Text];
        int coins = start["resources"].List.Where(r => r["Resource"].Text == "Coins").Sum(r => r["Value"].Int);
        yield return gift.Keeps("pays the first upgrade",
            cards["Chance"].Float >= 1 && cards["Value"].Int >= second["CorrespondingResourceCost"].Int);
        yield return start.Keeps("the first coins pay the first upgrade", coins >= second["CoinsCost"].Int);
    }

    private static IEnumerable<Rule> OfChest(Node chest)
    {
        Node[] pool = chest["_RewardItems"].List;
        bool Holds(string rarity) => pool.Any(i => i["_rarityType"].Text == rarity);

        yield return chest.Keeps("all rarities have a rule", rarities.All(r => chest["_RaritySetting"].Find(r) != null));
        yield return chest.Keeps("holds something normal", Holds("Normal") && chest["_CardsNumber"].Int > 0);
        yield return chest.Keeps("holds what it promises", rarities.All(r => chest["_RaritySetting"][r]["Chance"].Float == 0 || Holds(r)));
        yield return chest.Keeps("there is a bulk pack", chest["_NumOfSellingX"].Int > 1);
        yield return chest.Keeps("goals ascend", chest["_milestones"]["Goals"].List.Select(g => g["Goal"].Float).Ascends());
        yield return chest.Keeps("nothing that everybody has", !pool.Any(IsCommon));
        if (chest["_ChestType"].Text == "Chest_tutor")
        {
            yield return chest.Keeps("the first chest holds a hat", pool.All(i => i["_customizeType"].Text == "Hat"));
        }
    }

    /// <summary>No hat, no glasses and no beard have the number 1; all other things count from 0 for what is there from the start.</summary>
    private static bool IsCommon(Node item) =>
        item["_itemType"].Int <= (item["_customizeType"].Enum<CustomizeItemType>() is CustomizeItemType.Hat or CustomizeItemType.Glasses or CustomizeItemType.Beard ? 1 : 0);
}
