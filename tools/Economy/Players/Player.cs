using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>Somebody who plays for fun and pays nothing.</summary>
internal sealed class Player
{
    private readonly Dictionary<ResourceType, int> purse = [];
    private int exp;

    public Random Chance { get; }
    public Luck Luck { get; }
    public Habits Habits { get; }

    /// <summary>Degrees by which he errs once he knows the game.</summary>
    public float Skill { get; }

    public Levels Own { get; } = new();
    public HashSet<Item> Items { get; } = [];
    public Book Book { get; set; } = new();
    public int Level { get; private set; } = 1;
    public int Arena { get; private set; } = 1;
    public int Rating { get; private set; } = Match.StartRating[0];
    public int Played { get; private set; }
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

    /// <summary>Degrees by which he errs today: half as much again in the first duels.</summary>
    public float Error => Skill * (1 + 0.45f * MathF.Exp(-Played / 80f));

    public int Has(ResourceType kind) => purse.GetValueOrDefault(kind);

    /// <summary>For cards of what is at its last level he gets their price in the shop, in coins.</summary>
    public void Gain(ResourceType kind, int amount, Source from)
    {
        if (amount == 0) return;
        if (Thing.Of(kind) is { } thing && thing.Level(Own) == Dials.Levels) (kind, amount) = (ResourceType.Coins, (int)MathF.Round(amount * Offers.Worth(kind, thing.Level(Own)) * Offers.CoinsPerGem));
        purse[kind] = Has(kind) + amount;
        Book.Gains[(kind, from)] = Book.Gains.GetValueOrDefault((kind, from)) + amount;
    }

    public bool Pay(ResourceType kind, int amount)
    {
        if (Has(kind) < amount) return false;
        purse[kind] = Has(kind) - amount;
        return true;
    }

    public void Finish(bool isWon)
    {
        Played++;
        Book.Duels++;
        if (isWon)
        {
            Won++;
            Book.Wins++;
        }
        Rating = Played <= Match.FreeBattles
            ? Match.StartRating[Math.Min(Won, Match.StartRating.Length - 1)]
            : Math.Max(0, Rating + (isWon ? 25 : -25));
    }

    public void Learn(int amount)
    {
        exp += amount;
        while (Level < Way.Count && exp >= Way.Exp(Level + 1))
        {
            exp -= Way.Exp(++Level);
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

    /// <summary>What he has the cards for.</summary>
    private IEnumerable<Thing> WithCards() =>
        Thing.All.Where(t => t.IsWanted(Own) && Has(t.Card) >= Costs.Cards(t.Rarity, t.Level(Own) + 1));

    private bool HasCoinsFor(Thing thing) => Has(ResourceType.Coins) >= Costs.Coins(thing.Rarity, thing.Level(Own) + 1);

    /// <summary>All that could be improved right now.</summary>
    public Thing[] Ready() => [.. WithCards().Where(HasCoinsFor)];

    public int LacksOnlyCoins => WithCards().Count(t => !HasCoinsFor(t));

    /// <summary>First what is in use and weakest.</summary>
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
