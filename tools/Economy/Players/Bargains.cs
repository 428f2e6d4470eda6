namespace Kelthorn.Tools.Economy.Players;

/// <summary>Somebody who takes each offer as soon as he has the gems. Offers are put together as in the game.</summary>
internal sealed class Bargains(Player player)
{
    private const int CoinStep = 10;

    private readonly List<SpecialOffer> special = [.. Offers.Special];
    private Bundle? current;
    private OfferTier tier = Offers.Tiers[0];
    private int days, spent, pool;
    private bool isLong, isDelayLong;

    /// <param name="Worth">What all of it costs in the shop.</param>
    private sealed record Bundle(int Price, float Worth, double End, int Delay, Action Take)
    {
        public double? BoughtAt { get; set; }

        public double Next => (BoughtAt ?? End) + Delay;
    }

    /// <param name="now">In hours.</param>
    public void Visit(double now)
    {
        CheckTier();
        special.RemoveAll(offer => (offer.Item is { } item && player.Items.Contains(item)) || Buy(Make(offer, now)));
        if (current == null) current = Make(Offers.First[^1], now);
        else if (now > current.Next) current = Make(now);
        if (current.BoughtAt == null && now < current.End && Buy(current)) current.BoughtAt = now;
    }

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
        float worth = offer.Others.Sum(o => o.Amount * Worth(o.Kind)) + (offer.Item is { } item ? Prices.Gems[(int)item.Rarity!] : 0);
        return new(offer.Price, worth, now + (offer.Hours ?? 0), Offers.ShortDelays[0], () =>
        {
            if (offer.Item is { } thing) player.Items.Add(thing);
            foreach (var (kind, amount) in offer.Others) player.Gain(kind, amount, Source.Offer);
        });
    }

    private Bundle Make(double now)
    {
        bool wasBought = current!.BoughtAt != null;
        if (wasBought) pool = 0;
        else if (player.Chance.NextSingle() >= Offers.ChanceToKeepPool) pool = Offers.Multipliers.Length - 1;
        isLong ^= player.Chance.NextSingle() >= Offers.ChanceToKeepPool;
        isDelayLong ^= player.Chance.NextSingle() >= Offers.ChanceToKeepPool;

        int price = Some(tier.Prices);
        float left = price * Some(Offers.Multipliers[pool]), mainShare = left * Some(Offers.Shares).Main;
        List<(float Worth, Action<int> Give, int Step)> things =
        [
            .. new[] { ResourceType.Coins, ResourceType.Dust }.Concat(tier.Cards.Where(card => Thing.Of(card)!.IsWanted(player.Own))).Select(kind =>
                (Worth(kind), (Action<int>)(amount => player.Gain(kind, amount, Source.Offer)), kind == ResourceType.Coins ? CoinStep : 1)),
            .. tier.Chests.Select(chest => (Offers.Worth(chest), (Action<int>)(amount => Open(chest, amount)), 1)),
        ];
        var main = Some([.. things.Where(t => t.Worth * t.Step <= mainShare)]);
        things.Remove(main);
        int count = Some(Offers.OtherThings);
        float share = (left - mainShare) / count;
        things.RemoveAll(t => t.Worth * t.Step > share);
        var others = things.OrderBy(_ => player.Chance.Next()).Take(count).OrderByDescending(t => t.Worth * t.Step).ToArray();
        List<(Action<int> Give, int Amount)> contents = [];
        float worth = 0;
        Put(main, mainShare);
        for (int i = 0; i < others.Length; i++) Put(others[i], (left - worth) / (others.Length - i));
        return new(price, worth, now + Some(isLong ? Offers.LongDurations : Offers.ShortDurations), Some(isDelayLong ? Offers.LongDelays : Offers.ShortDelays), () =>
        {
            foreach (var (give, amount) in contents) give(amount);
        });

        void Put((float Worth, Action<int> Give, int Step) thing, float value)
        {
            int amount = Math.Max(1, (int)MathF.Round(value / thing.Worth / thing.Step)) * thing.Step;
            contents.Add((thing.Give, amount));
            worth += amount * thing.Worth;
        }
    }

    private void Open(ChestType chest, int amount)
    {
        for (int i = 0; i < amount; i++) Parcel.OpenChest(player, chest);
    }

    private float Worth(ResourceType kind) => Offers.Worth(kind, Thing.Of(kind)?.Level(player.Own) ?? 0);

    private T Some<T>(IReadOnlyList<T> all) => all[player.Chance.Next(all.Count)];
}
