namespace Kelthorn.Tools.Economy.Players;

/// <summary>Simulates the shop visits of a player who spends carefully.</summary>
internal sealed class Shopper(Player player)
{
    /// <summary>Number of gems above which the player buys a chest.</summary>
    private const int MinGemsForChest = 200;

    /// <summary>
    /// How much of each free item the shop has offered in the current cycle. A cycle ends when every item has reached its quota.
    /// </summary>
    private readonly Dictionary<string, int> drawnAmounts = [];

    /// <summary>Claims the day's free shop items and presents. Players who watch adverts get more.</summary>
    public void TakeFree()
    {
        bool watches = player.Habits.WatchesAdverts;
        for (int i = 0; i < ShopSections.FreeLotCount; i++)
        {
            FreeItem item = Draw();
            TakeLot(item);
            if (watches) TakeLot(item);
        }

        if (watches)
        {
            foreach (var (kind, amount) in Adverts.Presents) TakeFree(kind, amount);
        }
        TakeFree(Adverts.FreePresent.Kind, Adverts.FreePresent.Amount);
        if (watches) ParcelOpener.OpenGift(player, Adverts.LastPresent);
    }

    /// <summary>
    /// Picks a random free item that hasn't reached its quota in the current cycle. If there is none, starts a new cycle.
    /// </summary>
    private FreeItem Draw()
    {
        FreeItem[] left = [.. ShopSections.FreeItems.Where(f => drawnAmounts.GetValueOrDefault(f.Type) < f.MaxPerCycle)];
        if (left.Length == 0)
        {
            drawnAmounts.Clear();
            left = ShopSections.FreeItems;
        }
        FreeItem item = left[player.Random.Next(left.Length)];
        drawnAmounts[item.Type] = drawnAmounts.GetValueOrDefault(item.Type) + item.LotAmount;
        return item;
    }

    private void TakeLot(FreeItem item)
    {
        if (item.Type == "Chest1") ParcelOpener.OpenChest(player, ChestType.Chest1);
        else if (Enum.TryParse(item.Type, out ResourceType currency)) TakeFree(currency, item.LotAmount);
        else if (PickUpgrade(Enum.Parse<RarityType>(item.Type[..^"Res".Length])) is { } thing)
        {
            player.Gain(thing.Card, ShopSections.CardsPerFreeLot(thing.Rarity, thing.Level(player.UpgradeLevels)), Source.Free);
        }
    }

    private void TakeFree(ResourceType kind, int amount) =>
        player.Gain(kind, (int)(amount * Adverts.Multiplier(kind, player.HighestArena)), Source.Free);

    /// <summary>Returns a random item of the given rarity that the player can still upgrade, or null if there is none.</summary>
    private Upgradable? PickUpgrade(RarityType rarity)
    {
        Upgradable[] all = [.. Upgradable.All.Where(t => t.Rarity == rarity && t.NeedsCards(player.UpgradeLevels))];
        return all.Length == 0 ? null : all[player.Random.Next(all.Length)];
    }

    /// <summary>
    /// Buys the battle pass, upgrade cards, a chest, gems for spare coins and customisation items for dust, as far as the player can afford
    /// them.
    /// </summary>
    /// <param name="season">The player's progress in the current season.</param>
    /// <param name="daysLeft">Number of days until the season ends.</param>
    public void BuyItems(SeasonProgress season, int daysLeft)
    {
        const int minDaysForPass = 3;
        if (!season.HasPass && daysLeft >= minDaysForPass && player.Pay(ResourceType.Gems, BattlePass.Price))
            season.BuyPass();

        int gemsToKeep = season.HasPass ? 60 : BattlePass.Price;
        foreach (RarityType rarity in ShopSections.CardBlocks[player.Random.Next(ShopSections.CardBlocks.Length)])
        {
            if (PickUpgrade(rarity) is { } thing) BuyCards(thing, gemsToKeep);
        }

        if (season.HasPass && player.GetAmount(ResourceType.Gems) > MinGemsForChest)
        {
            player.Pay(ResourceType.Gems, Chests.All[ChestType.Chest3]._PriceInShop);
            ParcelOpener.OpenChest(player, ChestType.Chest3);
            player.Statistics.Purchases++;
        }

        Pack gems = ShopSections.GemPacks[0];
        while (player.GetAmount(ResourceType.Coins) > 4 * gems.Price && player.GetAffordableUpgrades().Length == 0)
        {
            player.Pay(ResourceType.Coins, gems.Price);
            player.Gain(ResourceType.Gems, gems.Amount, Source.Shop);
        }

        foreach (RarityType rarity in ShopSections.DustBlocks[player.Random.Next(ShopSections.DustBlocks.Length)]) BuyCustomisation(rarity);
    }

    /// <summary>
    /// Buys upgrade cards for an item if the player has too few for its next level. If the cards cost coins, the player keeps enough for
    /// the upgrade itself.
    /// </summary>
    /// <param name="thing">The item to upgrade.</param>
    /// <param name="gemsToKeep">Number of gems that the player must have left if the cards cost gems.</param>
    private void BuyCards(Upgradable thing, int gemsToKeep)
    {
        int level = thing.Level(player.UpgradeLevels);
        var (currency, price) = ShopSections.LotPrice(thing.Rarity, level);
        int keep = currency == ResourceType.Coins ? UpgradeCosts.Coins(thing.Rarity, level + 1) + price : gemsToKeep;
        if (player.GetAmount(currency) < price + keep || player.GetAmount(thing.Card) >= UpgradeCosts.Cards(thing.Rarity, level + 1))
            return;
        player.Pay(currency, price);
        player.Gain(thing.Card, ShopSections.CardsPerLot(thing.Rarity, level), Source.Shop);
        player.Statistics.Purchases++;
    }

    /// <summary>Buys a random customisation item that the player doesn't own yet, if they have enough dust.</summary>
    private void BuyCustomisation(RarityType rarity)
    {
        CustomizationItem[] fresh =
        [
            .. CustomizationItem.All.Where(i => i.Rarity == rarity && i.CanDrop && i.Kind < CustomizeItemType.Emoji && !player.Items.Contains(i)),
        ];
        if (fresh.Length == 0 || !player.Pay(ResourceType.Dust, CustomizationPrices.Dust[(int)rarity])) return;
        player.Items.Add(fresh[player.Random.Next(fresh.Length)]);
        player.Statistics.Purchases++;
    }
}
