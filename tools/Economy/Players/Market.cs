namespace Kelthorn.Tools.Economy.Players;

/// <summary>Simulates the purchases of a player who spends carefully.</summary>
internal sealed class Market(Player player)
{
    /// <summary>Number of gems above which the player buys a chest.</summary>
    private const int GemsKeptForLooks = 200;

    /// <summary>Amount of each free item drawn in the current round.</summary>
    private readonly Dictionary<string, int> freeSoFar = [];

    /// <summary>Takes the day's free items, and those for adverts if the player watches them.</summary>
    public void TakeFree()
    {
        bool watches = player.Habits.WatchesAdverts;
        for (int i = 0; i < Stalls.FreeLots; i++)
        {
            FreeItem item = Draw();
            TakeLot(item);
            if (watches) TakeLot(item);
        }

        if (watches)
        {
            foreach (var (kind, amount) in Adverts.Watched) TakeFree(kind, amount);
        }
        TakeFree(Adverts.Free.Kind, Adverts.Free.Amount);
        if (watches) Parcel.OpenGift(player, Adverts.WatchedGift);
    }

    /// <summary>Draws a free item. An item can't be drawn once its quota is used up. A new round begins when no item is left.</summary>
    private FreeItem Draw()
    {
        FreeItem[] left = [.. Stalls.Free.Where(f => freeSoFar.GetValueOrDefault(f.Type) < f.Quota)];
        if (left.Length == 0)
        {
            freeSoFar.Clear();
            left = Stalls.Free;
        }
        FreeItem item = left[player.Chance.Next(left.Length)];
        freeSoFar[item.Type] = freeSoFar.GetValueOrDefault(item.Type) + item.Lot;
        return item;
    }

    private void TakeLot(FreeItem item)
    {
        if (item.Type == "Chest1") Parcel.OpenChest(player, ChestType.Chest1);
        else if (Enum.TryParse(item.Type, out ResourceType currency)) TakeFree(currency, item.Lot);
        else if (Some(Enum.Parse<RarityType>(item.Type[..^"Res".Length])) is { } thing)
        {
            player.Gain(thing.Card, Stalls.FreeCards(thing.Rarity, thing.Level(player.Own)), Source.Free);
        }
    }

    private void TakeFree(ResourceType kind, int amount) =>
        player.Gain(kind, (int)(amount * Adverts.Multiplier(kind, player.Arena)), Source.Free);

    /// <summary>Returns a random piece of equipment that the player can still upgrade, or null if there is none of this rarity.</summary>
    private Thing? Some(RarityType rarity)
    {
        Thing[] all = [.. Thing.All.Where(t => t.Rarity == rarity && t.IsWanted(player.Own))];
        return all.Length == 0 ? null : all[player.Chance.Next(all.Length)];
    }

    /// <summary>
    /// Buys the battle pass, then cards for upgrades, a chest, gems for spare coins, and items for dust, if the player can afford them.
    /// </summary>
    /// <param name="month">The player's progress in the current season.</param>
    /// <param name="daysLeft">Number of days until the season ends.</param>
    public void Visit(Month month, int daysLeft)
    {
        const int minDaysForPass = 3;
        if (!month.HasPass && daysLeft >= minDaysForPass && player.Pay(ResourceType.Gems, Pass.Price)) month.BuyPass();

        int gemsToKeep = month.HasPass ? 60 : Pass.Price;
        foreach (RarityType rarity in Stalls.CardBlocks[player.Chance.Next(Stalls.CardBlocks.Length)])
        {
            if (Some(rarity) is { } thing) BuyCards(thing, gemsToKeep);
        }

        if (month.HasPass && player.Has(ResourceType.Gems) > GemsKeptForLooks)
        {
            player.Pay(ResourceType.Gems, Chests.All[ChestType.Chest3]._PriceInShop);
            Parcel.OpenChest(player, ChestType.Chest3);
            player.Book.Bought++;
        }

        Pack gems = Stalls.Gems[0];
        while (player.Has(ResourceType.Coins) > 4 * gems.Price && player.Ready().Length == 0)
        {
            player.Pay(ResourceType.Coins, gems.Price);
            player.Gain(ResourceType.Gems, gems.Amount, Source.Shop);
        }

        foreach (RarityType rarity in Stalls.DustBlocks[player.Chance.Next(Stalls.DustBlocks.Length)]) BuyLook(rarity);
    }

    /// <summary>
    /// Buys cards for equipment that needs more of them. The player keeps enough coins for the upgrade itself, or some gems for other
    /// purchases.
    /// </summary>
    /// <param name="thing">The equipment to upgrade.</param>
    /// <param name="gemsToKeep">Number of gems that the player must have left.</param>
    private void BuyCards(Thing thing, int gemsToKeep)
    {
        int level = thing.Level(player.Own);
        var (currency, price) = Stalls.LotPrice(thing.Rarity, level);
        int keep = currency == ResourceType.Coins ? Costs.Coins(thing.Rarity, level + 1) + price : gemsToKeep;
        if (player.Has(currency) < price + keep || player.Has(thing.Card) >= Costs.Cards(thing.Rarity, level + 1)) return;
        player.Pay(currency, price);
        player.Gain(thing.Card, Stalls.LotCards(thing.Rarity, level), Source.Shop);
        player.Book.Bought++;
    }

    /// <summary>Buys a random item that the player doesn't own, if there is one and they have enough dust.</summary>
    private void BuyLook(RarityType rarity)
    {
        Item[] fresh =
        [
            .. Item.All.Where(i => i.Rarity == rarity && i.Drops && i.Kind < CustomizeItemType.Emoji && !player.Items.Contains(i)),
        ];
        if (fresh.Length == 0 || !player.Pay(ResourceType.Dust, Prices.Dust[(int)rarity])) return;
        player.Items.Add(fresh[player.Chance.Next(fresh.Length)]);
        player.Book.Bought++;
    }
}
