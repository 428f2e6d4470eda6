namespace Kelthorn.Tools.Economy.Model;

/// <summary>Small extras for whoever watches an advert. Nobody falls behind without them: they speed a player up by less than a tenth.</summary>
internal static class Adverts
{
    public const int FreeHours = 12, WatchedHours = 24;
    public static readonly (ResourceType Kind, int Amount) Free = (ResourceType.Coins, 30);

    /// <summary>Three of the four adverts; the last brings <see cref="WatchedGift"/>.</summary>
    public static readonly (ResourceType Kind, int Amount)[] Watched = [(ResourceType.Coins, 40), (ResourceType.Dust, 10), (ResourceType.Gems, 2)];
    public const GiftType WatchedGift = GiftType.Gift1;

    // After a duel: this many a day, this part of the arena's coins
    public const int AfterDuels = 3, AfterDuelHours = 20;
    public const float Won = 0.3f, Lost = 0.2f;

    public const int GiftSkips = 3, SkipMinutes = 10;

    /// <summary>So many parcels a day hold a card more, of one of these rarities: how many of each come in a row.</summary>
    public const int GiftCards = 3;
    public static readonly Dictionary<RarityType, int> CardsInRow = new() { [RarityType.Normal] = 4, [RarityType.Rare] = 2, [RarityType.Epic] = 1 };

    /// <summary>What comes once more when a reward of the season is taken, in hundredths.</summary>
    public static readonly RewardDataSerialized[] SeasonShares = [RewardDataSerialized.Some(ResourceType.Coins, 30), RewardDataSerialized.Some(ResourceType.Gems, 20)];

    public static float Multiplier(ResourceType kind, int arena) => kind switch
    {
        ResourceType.Coins => MathF.Round(MathF.Pow(Dials.CoinGrowth, arena - 1), 1),
        ResourceType.Dust => 1 + 0.1f * (arena - 1),
        _ => 1,
    };
}
