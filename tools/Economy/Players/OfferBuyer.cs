namespace Kelthorn.Tools.Economy.Players;

/// <summary>Simulates a player who buys every offer as soon as they have enough gems. Offers are created as in the game.</summary>
internal sealed class OfferBuyer(Player player)
{
    /// <summary>Rounding step for coin amounts in offers.</summary>
    private const int CoinStep = 10;

    private readonly List<SpecialOffer> specialOffers = [.. Offers.Special];
    private ActiveOffer? currentOffer;
    private OfferTier tier = Offers.Tiers[0];

    /// <summary>Number of simulated days on which the player has played.</summary>
    private int playedDays;

    /// <summary>Gems spent on offers in the current period, which lasts for seven days of play.</summary>
    private int gemsSpent;

    /// <summary>Index of the current pool of value multipliers in <see cref="Offers.Multipliers"/>.</summary>
    private int multiplierPool;

    private bool hasLongDuration, hasLongDelay;

    /// <summary>An offer and its contents. Times are in hours since the start of the simulation.</summary>
    /// <param name="Price">Price of the offer, in gems.</param>
    /// <param name="Worth">Shop price of the contents, in gems.</param>
    /// <param name="End">Time at which the offer expires.</param>
    /// <param name="Delay">
    /// Hours until the next offer, counted from the purchase or, if the player doesn't buy this offer, from its end.
    /// </param>
    /// <param name="GiveContents">Gives the contents to the player.</param>
    private sealed record ActiveOffer(int Price, float Worth, double End, int Delay, Action GiveContents)
    {
        /// <summary>Time of the purchase, in hours since the start of the simulation. Null if the player hasn't bought the offer.</summary>
        public double? BoughtAt { get; set; }

        /// <summary>Time at which the next offer can appear, in hours since the start of the simulation.</summary>
        public double NextOfferTime => (BoughtAt ?? End) + Delay;
    }

    /// <summary>Buys every offer that the player can afford. Call this once for each day on which they play.</summary>
    /// <param name="now">Current time, in hours since the start of the simulation.</param>
    public void BuyOffers(double now)
    {
        UpdateTier();
        specialOffers.RemoveAll(offer => (offer.Item is { } item && player.Items.Contains(item)) || Buy(CreateOffer(offer, now)));
        if (currentOffer == null) currentOffer = CreateOffer(Offers.First[^1], now);
        else if (now > currentOffer.NextOfferTime) currentOffer = CreateOffer(now);
        if (currentOffer.BoughtAt == null && now < currentOffer.End && Buy(currentOffer)) currentOffer.BoughtAt = now;
    }

    /// <summary>
    /// Updates the player's offer tier to match their spending. The tier can rise on any day of play, but fall only on every seventh.
    /// </summary>
    private void UpdateTier()
    {
        OfferTier reached = Offers.Tiers.First(t => t.MaxSpent == null || gemsSpent <= t.MaxSpent);
        bool isDown = ++playedDays % Offers.DowngradeCheckDays == 0;
        if (isDown || reached.Prices[0] > tier.Prices[0]) tier = reached;
        if (isDown) gemsSpent = 0;
    }

    private bool Buy(ActiveOffer offer)
    {
        if (!player.Pay(ResourceType.Gems, offer.Price)) return false;
        offer.GiveContents();
        gemsSpent += offer.Price;
        player.Statistics.OffersBought++;
        player.Statistics.GemsSaved += offer.Worth - offer.Price;
        return true;
    }

    private ActiveOffer CreateOffer(SpecialOffer offer, double now)
    {
        float itemWorth = offer.Item is { } item ? CustomizationPrices.Gems[(int)item.Rarity!] : 0;
        float worth = offer.Others.Sum(o => o.Amount * Worth(o.Kind)) + itemWorth;
        return new(offer.Price, worth, now + (offer.Hours ?? 0), Offers.ShortDelays[0], () =>
        {
            if (offer.Item is { } thing) player.Items.Add(thing);
            foreach (var (kind, amount) in offer.Others) player.Gain(kind, amount, Source.Offer);
        });
    }

    /// <summary>Creates a random offer with a main item and several smaller ones.</summary>
    private ActiveOffer CreateOffer(double now)
    {
        bool wasBought = currentOffer!.BoughtAt != null;
        if (wasBought) multiplierPool = 0;
        else if (player.Random.NextSingle() >= Offers.ChanceToKeepPool) multiplierPool = Offers.Multipliers.Length - 1;
        hasLongDuration ^= player.Random.NextSingle() >= Offers.ChanceToKeepPool;
        hasLongDelay ^= player.Random.NextSingle() >= Offers.ChanceToKeepPool;

        int price = PickRandom(tier.Prices);
        float totalWorth = price * PickRandom(Offers.Multipliers[multiplierPool]);
        float mainShare = totalWorth * PickRandom(Offers.ValueShares).Main;

        ResourceType[] resources = [ResourceType.Coins, ResourceType.Dust, .. tier.Cards.Where(card => Upgradable.Of(card)!.NeedsCards(player.UpgradeLevels))];
        List<(float Worth, Action<int> Give, int Step)> available =
        [
            .. resources.Select(kind =>
                (Worth(kind), (Action<int>)(amount => player.Gain(kind, amount, Source.Offer)), kind == ResourceType.Coins ? CoinStep : 1)),
            .. tier.Chests.Select(chest => (Offers.GetGemValue(chest), (Action<int>)(amount => OpenChests(chest, amount)), 1)),
        ];
        var main = PickRandom([.. available.Where(a => a.Worth * a.Step <= mainShare)]);
        available.Remove(main);

        int count = PickRandom(Offers.OtherItemCounts);
        float otherShare = (totalWorth - mainShare) / count;
        available.RemoveAll(a => a.Worth * a.Step > otherShare);
        // Items with the largest steps come first, so the others can compensate for their rounding errors.
        var others = available.OrderBy(_ => player.Random.Next()).Take(count).OrderByDescending(a => a.Worth * a.Step).ToArray();

        List<(Action<int> Give, int Amount)> contents = [];
        float worth = 0;
        AddItem(main, mainShare);
        for (int i = 0; i < others.Length; i++) AddItem(others[i], (totalWorth - worth) / (others.Length - i));

        double end = now + PickRandom(hasLongDuration ? Offers.LongDurations : Offers.ShortDurations);
        int delay = PickRandom(hasLongDelay ? Offers.LongDelays : Offers.ShortDelays);
        return new(price, worth, end, delay, () =>
        {
            foreach (var (give, amount) in contents) give(amount);
        });

        void AddItem((float Worth, Action<int> Give, int Step) item, float value)
        {
            int amount = Math.Max(1, (int)MathF.Round(value / item.Worth / item.Step)) * item.Step;
            contents.Add((item.Give, amount));
            worth += amount * item.Worth;
        }
    }

    private void OpenChests(ChestType chest, int amount)
    {
        for (int i = 0; i < amount; i++) ParcelOpener.OpenChest(player, chest);
    }

    /// <summary>Returns the shop price of one unit of a resource, in gems.</summary>
    private float Worth(ResourceType kind) => Offers.GetGemValue(kind, Upgradable.Of(kind)?.Level(player.UpgradeLevels) ?? 0);

    private T PickRandom<T>(IReadOnlyList<T> all) => all[player.Random.Next(all.Count)];
}
