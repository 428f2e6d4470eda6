namespace Kelthorn.Tools.Economy.Players;

/// <summary>Opens gifts and chests for simulated players, by the same rules as the game.</summary>
internal static class ParcelOpener
{
    /// <summary>Maximum number of times to pick another random item if the player would get a duplicate.</summary>
    private const int MaxRedraws = 20;

    private static readonly RarityType[] rarestFirst = [RarityType.Legendary, RarityType.Epic, RarityType.Rare, RarityType.Normal];

    /// <summary>A reward in a gift. Extra rewards don't count towards the gift's total number of upgrade cards.</summary>
    private readonly record struct Card(ResourceType Kind, RarityType Rarity, int Amount, bool IsExtra = false)
    {
        /// <summary>Whether more upgrade cards can be added to this reward if the gift would otherwise contain too few.</summary>
        public bool SharesRest => Rarity == RarityType.Normal && Kind > ResourceType.Dust;
    }

    public static void OpenGift(Player player, GiftType name)
    {
        GiftSettings gift = Gifts.All[name];
        int slots = gift._CardsNumber + gift._ArenaCardBonus[player.HighestArena];
        List<Card> cards = [];
        foreach (RarityType rarity in rarestFirst) slots -= DrawCards(player, gift, rarity, slots, cards);

        int pieces = gift._BaseResourceNumber + gift._ArenaResourceBonus[player.HighestArena];

        int rest = Math.Max(0, pieces - cards.Where(c => !c.IsExtra).Sum(c => c.Amount));
        if (rest > 0 && !cards.Any(c => c.SharesRest))
        {
            AddCard(player, gift._RaritySetting[RarityType.Normal], RarityType.Normal, cards, amount: 0);
        }

        int sharers = cards.Count(c => c.SharesRest), first = cards.FindIndex(c => c.SharesRest);
        for (int i = 0; i < cards.Count; i++)
        {
            // The first of these rewards also gets the remainder of the division.
            int more = cards[i].SharesRest ? rest / sharers + (i == first ? rest % sharers : 0) : 0;
            player.Gain(cards[i].Kind, cards[i].Amount + more, Source.Gift);
        }
    }

    /// <summary>
    /// Adds random rewards of one rarity to a gift. Returns how many of the gift's slots they take up, not counting guaranteed and extra
    /// rewards.
    /// </summary>
    private static int DrawCards(Player player, GiftSettings gift, RarityType rarity, int slots, List<Card> cards)
    {
        GiftSettingData rule = gift._RaritySetting[rarity];
        PityData pity = Gifts.Pity(PityType.Resource, rarity);
        int taken = 0;
        for (int i = 0; i < slots; i++)
        {
            bool isDrawn = player.PityTimers.Roll(PityType.Resource, rarity, rule.Chance, pity);
            if (rarity != RarityType.Normal && !isDrawn) continue;
            if (rarity != RarityType.Normal) player.PityTimers.Restart(PityType.Resource, rarity, pity);
            AddCard(player, rule, rarity, cards);
            taken++;
        }

        for (int i = 0; i < rule.ResourceCard; i++) AddCard(player, rule, rarity, cards);

        foreach (var (kind, extra) in rule.ControlledResource)
        {
            if (player.Random.NextSingle() >= extra.Chance) continue;
            int more = kind == ResourceType.Coins ? gift._ArenaCoinsBonus[player.HighestArena].ExtraCoins[(int)rarity] : 0;
            cards.Add(new(kind, rarity, extra.Value + more, IsExtra: true));
        }

        player.PityTimers.Advance(PityType.Resource, rarity, pity);
        return taken;
    }

    /// <summary>
    /// Adds a reward of upgrade cards for a random item that the player can still upgrade, preferably one for which the gift doesn't
    /// contain any cards yet. If all items of the rarity are fully upgraded, the player gets coins instead.
    /// </summary>
    /// <param name="player">The player who opens the gift.</param>
    /// <param name="rule">The gift's settings for the rarity.</param>
    /// <param name="rarity">Rarity of the upgrade cards.</param>
    /// <param name="cards">Rewards in the gift so far.</param>
    /// <param name="amount">Number of upgrade cards, or null to pick it at random.</param>
    private static void AddCard(Player player, GiftSettingData rule, RarityType rarity, List<Card> cards, int? amount = null)
    {
        Upgradable[] all = [.. Upgradable.All.Where(t => t.Rarity == rarity && t.Level(player.UpgradeLevels) > 0)];
        Upgradable[] wanted = [.. all.Where(t => t.NeedsCards(player.UpgradeLevels))];
        ResourceType[] kinds = [.. (wanted.Length > 0 ? wanted : all).Select(t => t.Card)];
        ResourceType[] fresh = [.. kinds.Where(k => !rule.ControlledResource.ContainsKey(k) && cards.All(c => c.Kind != k))];
        if (fresh.Length > 0) kinds = fresh;

        cards.Add(new(kinds[player.Random.Next(kinds.Length)], rarity, amount ?? player.Random.Next(rule.MinMax.Min, rule.MinMax.Max + 1)));
    }

    public static void OpenChest(Player player, ChestType type)
    {
        ChestSettings chest = Chests.All[type];
        List<ChestRewardItemData> found = [];
        int slots = chest._CardsNumber, dust = 0;
        foreach (RarityType rarity in rarestFirst)
        {
            ChestRewardItemData[] pool = [.. chest._RewardItems.Where(i => i._rarityType == rarity)];
            if (pool.Length == 0) continue;
            ChestSettingData rule = chest._RaritySetting[rarity];

            slots -= DrawItems(player, rule, rarity, slots, pool, found);
            if (dust == 0) dust = DrawDust(player, rule, rarity);
            player.PityTimers.Advance(PityType.Customize, rarity, Chests.Pity(rarity));
            player.PityTimers.Advance(PityType.Dust, rarity, Chests.Pity(rarity));
        }

        player.Gain(ResourceType.Dust, dust, Source.Chest);
        player.Statistics.Chests++;
        foreach (var item in found)
        {
            if (player.Items.Add(ItemOf(item))) continue;
            player.Gain(ResourceType.Dust, CustomizationPrices.DustForDuplicate[(int)item._rarityType], Source.Double);
            player.Statistics.Duplicates++;
        }
    }

    /// <summary>
    /// Adds random items of one rarity to a chest. Returns how many of the chest's slots they take up, not counting guaranteed items.
    /// </summary>
    private static int DrawItems(
        Player player, ChestSettingData rule, RarityType rarity, int slots, ChestRewardItemData[] pool, List<ChestRewardItemData> found)
    {
        PityData pity = Chests.Pity(rarity);
        int taken = 0;
        for (int i = 0; i < slots; i++)
        {
            bool isDrawn = i == 0
                ? player.PityTimers.Roll(PityType.Customize, rarity, rule.Chance, pity)
                : player.Random.NextSingle() < rule.Chance;
            if (rarity != RarityType.Normal && !isDrawn) continue;
            if (rarity != RarityType.Normal) player.PityTimers.Restart(PityType.Customize, rarity, pity);
            found.Add(PickItem(player, pool, found));
            taken++;
        }

        for (int i = 0; i < rule.GuaranteedRarityCard; i++) found.Add(PickItem(player, pool, found));
        return taken;
    }

    /// <summary>
    /// Decides at random whether a chest contains the dust for one rarity. Returns the amount of dust, or 0 if there is none.
    /// </summary>
    private static int DrawDust(Player player, ChestSettingData rule, RarityType rarity)
    {
        if (!rule.ControlledResource.TryGetValue(CustomizeItemType.Dust, out var dust)) return 0;
        PityData pity = Chests.Pity(rarity);

        bool isDrawn = dust.isPityTimer
            ? player.PityTimers.Roll(PityType.Dust, rarity, dust.Chance, pity)
            : player.Random.NextSingle() < dust.Chance;
        if (!isDrawn) return 0;
        if (rarity != RarityType.Normal) player.PityTimers.Restart(PityType.Dust, rarity, pity);
        return dust.Value;
    }

    private static ChestRewardItemData PickItem(Player player, ChestRewardItemData[] pool, List<ChestRewardItemData> found)
    {
        bool IsDouble(ChestRewardItemData item) => found.Contains(item) || (item._isDoubleProtected && player.Items.Contains(ItemOf(item)));

        var item = pool[player.Random.Next(pool.Length)];
        for (int i = 0; i < MaxRedraws && IsDouble(item); i++) item = pool[player.Random.Next(pool.Length)];
        return item;
    }

    private static CustomizationItem ItemOf(ChestRewardItemData data) =>
        CustomizationItem.All.First(i => i.Kind == data._customizeType && i.Number == data._itemType);
}
