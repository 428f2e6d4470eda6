using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>A simulated player who spends no real money.</summary>
internal sealed class Player
{
    private readonly Dictionary<ResourceType, int> purse = [];
    private int exp;

    public Random Chance { get; }
    public Luck Luck { get; }
    public Habits Habits { get; }

    /// <summary>Standard deviation of the player's aim once they have some practice, in degrees.</summary>
    public float Skill { get; }

    /// <summary>Upgrade levels of the player's equipment.</summary>
    public Levels Own { get; } = new();

    /// <summary>Customisation items that the player owns.</summary>
    public HashSet<Item> Items { get; } = [];

    /// <summary>Statistics of the current day.</summary>
    public Book Book { get; set; } = new();
    public int Level { get; private set; } = 1;

    /// <summary>Number of the highest arena that is open to the player.</summary>
    public int Arena { get; private set; } = 1;
    public int Rating { get; private set; } = Match.StartRating[0];

    /// <summary>Number of duels played.</summary>
    public int Played { get; private set; }

    /// <summary>Number of duels won.</summary>
    public int Won { get; private set; }

    public Player(int seed, Habits habits)
    {
        Habits = habits;
        Chance = new(seed);
        Luck = new(Chance);
        Skill = Math.Clamp(4.6f + 0.7f * Hand.Normal(Chance), 3, 6.5f);

        foreach (ArrowheadType head in Start.Arrows) Own[head] = 1;
        foreach (var (kind, amount) in Start.Resources) purse[kind] = amount;
        Parcel.OpenGift(this, GiftType.Gift_tutor);
        Parcel.OpenChest(this, ChestType.Chest_tutor);
    }

    /// <summary>Standard deviation of the player's aim today, in degrees. It is up to 45 % larger for new players.</summary>
    public float Error => Skill * (1 + 0.45f * MathF.Exp(-Played / 80f));

    /// <summary>Returns how much of a resource the player has.</summary>
    public int Has(ResourceType kind) => purse.GetValueOrDefault(kind);

    /// <summary>
    /// Gives a resource to the player. Cards for fully upgraded equipment are exchanged for coins at their price in the shop.
    /// </summary>
    public void Gain(ResourceType kind, int amount, Source from)
    {
        if (amount == 0) return;
        if (Thing.Of(kind) is { } thing && thing.Level(Own) == Dials.Levels)
        {
            amount = (int)MathF.Round(amount * Offers.Worth(kind, thing.Level(Own)) * Offers.CoinsPerGem);
            kind = ResourceType.Coins;
        }
        purse[kind] = Has(kind) + amount;
        Book.Gains[(kind, from)] = Book.Gains.GetValueOrDefault((kind, from)) + amount;
    }

    /// <summary>Takes a resource from the player. If they don't have enough, takes nothing and returns false.</summary>
    public bool Pay(ResourceType kind, int amount)
    {
        if (Has(kind) < amount) return false;
        purse[kind] = Has(kind) - amount;
        return true;
    }

    /// <summary>Counts a duel and updates the player's rating.</summary>
    public void Finish(bool isWon)
    {
        const int ratingChange = 25;
        Played++;
        Book.Duels++;
        if (isWon)
        {
            Won++;
            Book.Wins++;
        }

        Rating = Played <= Match.FreeBattles
            ? Match.StartRating[Math.Min(Won, Match.StartRating.Length - 1)]
            : Math.Max(0, Rating + (isWon ? ratingChange : -ratingChange));
    }

    /// <summary>Adds experience. Each new level gives the player its reward.</summary>
    public void Learn(int amount)
    {
        exp += amount;
        while (Level < Way.Count && exp >= Way.Exp(Level + 1))
        {
            Level++;
            exp -= Way.Exp(Level);
            Book.LevelUps++;
            TakeReward();
        }
    }

    private void TakeReward()
    {
        var (kind, name) = Way.Reward(Level);
        switch (kind)
        {
            case LevelProgressRewarType.Arrow:
                Own[Enum.Parse<ArrowheadType>(name)] = 1;
                break;
            case LevelProgressRewarType.Arena:
                Arena = int.Parse(name);
                break;
            case LevelProgressRewarType.Chest:
                Parcel.OpenChest(this, Enum.Parse<ChestType>(name));
                break;
            case LevelProgressRewarType.Gold:
                Gain(ResourceType.Coins, int.Parse(name), Source.Level);
                break;
            case LevelProgressRewarType.Gem:
                Gain(ResourceType.Gems, int.Parse(name), Source.Level);
                break;
            case LevelProgressRewarType.Gift:
                Parcel.OpenGift(this, Enum.Parse<GiftType>(name));
                break;
        }
    }

    /// <summary>Returns the equipment that the player has enough cards to upgrade.</summary>
    private IEnumerable<Thing> WithCards() =>
        Thing.All.Where(t => t.IsWanted(Own) && Has(t.Card) >= Costs.Cards(t.Rarity, t.Level(Own) + 1));

    private bool HasCoinsFor(Thing thing) => Has(ResourceType.Coins) >= Costs.Coins(thing.Rarity, thing.Level(Own) + 1);

    /// <summary>Returns all equipment that the player can upgrade right now.</summary>
    public Thing[] Ready() => [.. WithCards().Where(HasCoinsFor)];

    /// <summary>Number of upgrades for which the player has enough cards, but not enough coins.</summary>
    public int LacksOnlyCoins => WithCards().Count(t => !HasCoinsFor(t));

    /// <summary>
    /// Buys all upgrades that the player can afford, starting with the lowest level. Heart, bow, shield and plain arrows come before other
    /// equipment of the same level.
    /// </summary>
    public void Upgrade()
    {
        while (Ready() is { Length: > 0 } ready)
        {
            Thing best = ready.MinBy(t => t.Level(Own) - (t.Name is "Heart" or "Bow" or "Shield" or "Empty" ? 1 : 0))!;
            int next = best.Level(Own) + 1;
            Pay(best.Card, Costs.Cards(best.Rarity, next));
            Pay(ResourceType.Coins, Costs.Coins(best.Rarity, next));
            best.Raise(Own);
            Book.Upgrades++;
        }
    }
}
