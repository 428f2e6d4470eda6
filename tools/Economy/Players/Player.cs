using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>A simulated player who spends no real money.</summary>
internal sealed class Player
{
    private readonly Dictionary<ResourceType, int> purse = [];
    private int exp;

    public Random Random { get; }
    public PityTimers PityTimers { get; }
    public Habits Habits { get; }

    /// <summary>Standard deviation of the player's aiming error once they have some practice, in degrees.</summary>
    public float BaseAimError { get; }

    /// <summary>Upgrade levels of the player's equipment.</summary>
    public UpgradeLevels UpgradeLevels { get; } = new();

    /// <summary>Customisation items that the player owns.</summary>
    public HashSet<CustomizationItem> Items { get; } = [];

    /// <summary>Statistics of the current day.</summary>
    public DayStatistics Statistics { get; set; } = new();
    public int Level { get; private set; } = 1;

    /// <summary>Highest arena that the player has unlocked, from 1 to <see cref="Arena.Count"/>.</summary>
    public int HighestArena { get; private set; } = 1;
    public int Rating { get; private set; } = Matchmaking.FirstRatings[0];

    public int DuelsPlayed { get; private set; }
    public int DuelsWon { get; private set; }

    public Player(int seed, Habits habits)
    {
        Habits = habits;
        Random = new(seed);
        PityTimers = new(Random);
        BaseAimError = Math.Clamp(4.6f + 0.7f * HumanAim.GetNormalRandom(Random), 3, 6.5f);

        foreach (ArrowheadType head in StartingInventory.Arrows) UpgradeLevels[head] = 1;
        foreach (var (kind, amount) in StartingInventory.Resources) purse[kind] = amount;
        ParcelOpener.OpenGift(this, GiftType.Gift_tutor);
        ParcelOpener.OpenChest(this, ChestType.Chest_tutor);
    }

    /// <summary>Standard deviation of the player's current aiming error, in degrees. It is up to 45% larger for new players.</summary>
    public float AimError => BaseAimError * (1 + 0.45f * MathF.Exp(-DuelsPlayed / 80f));

    /// <summary>Returns how much of a resource the player has.</summary>
    public int GetAmount(ResourceType kind) => purse.GetValueOrDefault(kind);

    /// <summary>Gives a resource to the player. Cards for fully upgraded equipment are exchanged for coins at their shop price.</summary>
    public void Gain(ResourceType kind, int amount, Source from)
    {
        if (amount == 0) return;
        if (Upgradable.Of(kind) is { } thing && thing.Level(UpgradeLevels) == Tuning.MaxLevel)
        {
            amount = (int)MathF.Round(amount * Offers.GetGemValue(kind, thing.Level(UpgradeLevels)) * Offers.CoinsPerGem);
            kind = ResourceType.Coins;
        }
        purse[kind] = GetAmount(kind) + amount;
        Statistics.Gains[(kind, from)] = Statistics.Gains.GetValueOrDefault((kind, from)) + amount;
    }

    /// <summary>Takes an amount of a resource from the player. If they don't have enough, takes nothing and returns false.</summary>
    public bool Pay(ResourceType kind, int amount)
    {
        if (GetAmount(kind) < amount) return false;
        purse[kind] = GetAmount(kind) - amount;
        return true;
    }

    /// <summary>Records the result of a duel and updates the player's rating.</summary>
    public void FinishDuel(bool isWon)
    {
        const int ratingChange = 25;
        DuelsPlayed++;
        Statistics.Duels++;
        if (isWon)
        {
            DuelsWon++;
            Statistics.Wins++;
        }

        Rating = DuelsPlayed <= Matchmaking.FirstBattleCount
            ? Matchmaking.FirstRatings[Math.Min(DuelsWon, Matchmaking.FirstRatings.Length - 1)]
            : Math.Max(0, Rating + (isWon ? ratingChange : -ratingChange));
    }

    /// <summary>Adds experience, and gives the player the reward for each new level.</summary>
    public void GainExperience(int amount)
    {
        exp += amount;
        while (Level < PlayerLevels.Count && exp >= PlayerLevels.Exp(Level + 1))
        {
            Level++;
            exp -= PlayerLevels.Exp(Level);
            Statistics.LevelUps++;
            TakeReward();
        }
    }

    private void TakeReward()
    {
        var (kind, name) = PlayerLevels.Reward(Level);
        switch (kind)
        {
            case LevelProgressRewarType.Arrow:
                UpgradeLevels[Enum.Parse<ArrowheadType>(name)] = 1;
                break;
            case LevelProgressRewarType.Arena:
                HighestArena = int.Parse(name);
                break;
            case LevelProgressRewarType.Chest:
                ParcelOpener.OpenChest(this, Enum.Parse<ChestType>(name));
                break;
            case LevelProgressRewarType.Gold:
                Gain(ResourceType.Coins, int.Parse(name), Source.Level);
                break;
            case LevelProgressRewarType.Gem:
                Gain(ResourceType.Gems, int.Parse(name), Source.Level);
                break;
            case LevelProgressRewarType.Gift:
                ParcelOpener.OpenGift(this, Enum.Parse<GiftType>(name));
                break;
        }
    }

    /// <summary>Returns the equipment that the player has enough cards to upgrade.</summary>
    private IEnumerable<Upgradable> GetUpgradesWithCards() =>
        Upgradable.All.Where(t => t.NeedsCards(UpgradeLevels) && GetAmount(t.Card) >= UpgradeCosts.Cards(t.Rarity, t.Level(UpgradeLevels) + 1));

    private bool HasCoinsFor(Upgradable thing) => GetAmount(ResourceType.Coins) >= UpgradeCosts.Coins(thing.Rarity, thing.Level(UpgradeLevels) + 1);

    /// <summary>Returns all equipment that the player can upgrade right now.</summary>
    public Upgradable[] GetAffordableUpgrades() => [.. GetUpgradesWithCards().Where(HasCoinsFor)];

    /// <summary>Number of upgrades for which the player has enough cards, but not enough coins.</summary>
    public int UnaffordableUpgrades => GetUpgradesWithCards().Count(t => !HasCoinsFor(t));

    /// <summary>
    /// Buys all upgrades that the player can afford, lowest level first. The heart, bow, shield and plain arrows count as one level
    /// lower, so they take priority.
    /// </summary>
    public void BuyUpgrades()
    {
        while (GetAffordableUpgrades() is { Length: > 0 } ready)
        {
            Upgradable best = ready.MinBy(t => t.Level(UpgradeLevels) - (t.Name is "Heart" or "Bow" or "Shield" or "Empty" ? 1 : 0))!;
            int next = best.Level(UpgradeLevels) + 1;
            Pay(best.Card, UpgradeCosts.Cards(best.Rarity, next));
            Pay(ResourceType.Coins, UpgradeCosts.Coins(best.Rarity, next));
            best.RaiseLevel(UpgradeLevels);
            Statistics.Upgrades++;
        }
    }
}
