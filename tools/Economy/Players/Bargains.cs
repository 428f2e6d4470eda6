namespace Kelthorn.Tools.Economy.Players;

/// <summary>Simulates a player who buys every offer as soon as they have enough gems. Offers are created as in the game.</summary>
internal sealed class Bargains(Player player)
{
    /// <summary>Amounts of coins in an offer are multiples of this number.</summary>
    private const int CoinStep = 10;

    private readonly List<SpecialOffer> special = [.. Offers.Special];
    private Bundle? current;
    private OfferTier tier = Offers.Tiers[0];

    /// <summary>Number of days on which the player has played.</summary>
    private int days;

    /// <summary>Gems spent on offers in the current seven days of play.</summary>
    private int spent;

    /// <summary>Index of the current pool in <see cref="Offers.Multipliers"/>.</summary>
    private int pool;

    private bool isLong, isDelayLong;

    /// <summary>An offer and its contents. Times are in hours since the start of the simulation.</summary>
    /// <param name="Price">Price of the offer, in gems.</param>
    /// <param name="Worth">Price of the contents in the shop, in gems.</param>
    /// <param name="End">Time at which the offer ends.</param>
    /// <param name="Delay">Hours between the purchase or the end of this offer and the next offer.</param>
    /// <param name="Take">Gives the contents to the player.</param>
    private sealed record Bundle(int Price, float Worth, double End, int Delay, Action Take)
    {
        /// <summary>Time of the purchase, or null if the player hasn't bought the offer.</summary>
        public double? BoughtAt { get; set; }

        /// <summary>Time at which the next offer can appear.</summary>
        public double Next => (BoughtAt ?? End) + Delay;
    }

    /// <summary>Buys every offer that the player can afford. Call this once for each day on which they play.</summary>
    /// <param name="now">Hours since the start of the simulation.</param>
    public void Visit(double now)
    {
        CheckTier();
        special.RemoveAll(offer => (offer.Item is { } item && player.Items.Contains(item)) || Buy(Make(offer, now)));
        if (current == null) current = Make(Offers.First[^1], now);
        else if (now > current.Next) current = Make(now);
        if (current.BoughtAt == null && now < current.End && Buy(current)) current.BoughtAt = now;
    }

    /// <summary>
    /// Updates the player's offer tier to match their spending. It can rise on any day of play, but fall only on every seventh.
    /// </summary>
    private void CheckTier()
    {
        OfferTier reached = Offers.Tiers.First(t => t.Limit == null || spent <= t.Limit);
        bool isDown = ++days % Offers.DownDays == 0;
        if (isDown || reached.Prices[0] > tier.Prices[0]) tier = reached;
        if (isDown) spent = 0;
    }

    private bool Buy(Bundle offer)
    {
        if (!player.Pay(ResourceType.Gems, offer.Price)) return false;
        offer.Take();
        spent += offer.Price;
        player.Book.Offers++;
        player.Book.Saved += offer.Worth - offer.Price;
        return true;
    }

    private Bundle Make(SpecialOffer offer, double now)
    {
        float itemWorth = offer.Item is { } item ? Prices.Gems[(int)item.Rarity!] : 0;
        float worth = offer.Others.Sum(o => o.Amount * Worth(o.Kind)) + itemWorth;
        return new(offer.Price, worth, now + (offer.Hours ?? 0), Offers.ShortDelays[0], () =>
        {
            if (offer.Item is { } thing) player.Items.Add(thing);
            foreach (var (kind, amount) in offer.Others) player.Gain(kind, amount, Source.Offer);
        });
    }

    /// <summary>Creates a random offer with a main item and several smaller ones.</summary>
    private Bundle Make(double now)
    {
        bool wasBought = current!.BoughtAt != null;
        if (wasBought) pool = 0;
        else if (player.Chance.NextSingle() >= Offers.ChanceToKeepPool) pool = Offers.Multipliers.Length - 1;
        isLong ^= player.Chance.NextSingle() >= Offers.ChanceToKeepPool;
        isDelayLong ^= player.Chance.NextSingle() >= Offers.ChanceToKeepPool;

        int price = Some(tier.Prices);
        float totalWorth = price * Some(Offers.Multipliers[pool]);
        float mainShare = totalWorth * Some(Offers.Shares).Main;

        ResourceType[] resources = [ResourceType.Coins, ResourceType.Dust, .. tier.Cards.Where(card => Thing.Of(card)!.IsWanted(player.Own))];
        List<(float Worth, Action<int> Give, int Step)> available =
        [
            .. resources.Select(kind =>
                (Worth(kind), (Action<int>)(amount => player.Gain(kind, amount, Source.Offer)), kind == ResourceType.Coins ? CoinStep : 1)),
            .. tier.Chests.Select(chest => (Offers.Worth(chest), (Action<int>)(amount => Open(chest, amount)), 1)),
        ];
        var main = Some([.. available.Where(a => a.Worth * a.Step <= mainShare)]);
        available.Remove(main);

        int count = Some(Offers.OtherThings);
        float otherShare = (totalWorth - mainShare) / count;
        available.RemoveAll(a => a.Worth * a.Step > otherShare);
        // Items with the largest steps come first, so that the others can compensate for their rounding errors.
        var others = available.OrderBy(_ => player.Chance.Next()).Take(count).OrderByDescending(a => a.Worth * a.Step).ToArray();

        List<(Action<int> Give, int Amount)> contents = [];
        float worth = 0;
        AddItem(main, mainShare);
        for (int i = 0; i < others.Length; i++) AddItem(others[i], (totalWorth - worth) / (others.Length - i));

        double end = now + Some(isLong ? Offers.LongDurations : Offers.ShortDurations);
        int delay = Some(isDelayLong ? Offers.LongDelays : Offers.ShortDelays);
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

    private void Open(ChestType chest, int amount)
    {
        for (int i = 0; i < amount; i++) Parcel.OpenChest(player, chest);
    }

    /// <summary>Returns the price of one unit of a resource in the shop, in gems.</summary>
    private float Worth(ResourceType kind) => Offers.Worth(kind, Thing.Of(kind)?.Level(player.Own) ?? 0);

    private T Some<T>(IReadOnlyList<T> all) => all[player.Chance.Next(all.Count)];
}
