using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>Simulates a player's daily routine: fighting duels, opening gifts, buying upgrades and visiting the shop.</summary>
internal sealed class DailyRoutine(Player player)
{
    /// <summary>Maximum number of unopened gifts that the player can have.</summary>
    private const int GiftSlots = 4;

    /// <summary>Maximum number of royal gifts per day. These are extra gifts for winning several duels.</summary>
    private const int RoyalGiftsPerDay = 3;

    /// <summary>Number of wins needed for a royal gift.</summary>
    private const int WinsPerRoyalGift = 4;

    private const int MinutesPerDay = 24 * 60;

    /// <summary>Time of day at which the player starts playing, in minutes since midnight.</summary>
    private const int StartMinute = 1100;

    private static readonly DateTime firstDay = new(2027, 1, 1);

    /// <summary>Gifts that the player gets for their next wins, in order.</summary>
    private readonly Queue<GiftType> nextGifts = new(Gifts.Stacks[0]);

    /// <summary>Unopened gifts, oldest first. Only the first gift's timer is running.</summary>
    private readonly List<GiftType> waitingGifts = [];

    /// <summary>Results of the five most recent duels, oldest first. True means a win.</summary>
    private readonly Queue<bool> lastResults = [];

    private readonly Shopper shopper = new(player);
    private readonly OfferBuyer offerBuyer = new(player);
    private SeasonProgress season = new(player, firstDay.Month);

    /// <summary>Current time, in minutes since the start of the simulation.</summary>
    private double clock;

    /// <summary>Time at which the timer of the first unopened gift started, in minutes since the start of the simulation.</summary>
    private double timerStart;

    /// <summary>Number of wins since the last royal gift.</summary>
    private int winsSinceRoyalGift;

    /// <summary>Number of royal gifts that the player can still get today.</summary>
    private int royalGiftsLeft;

    public int PassLevel => season.Level;

    /// <summary>Simulates one day. On some days, the player doesn't play.</summary>
    /// <param name="day">Index of the day, starting at 0.</param>
    public void Simulate(int day)
    {
        player.Statistics = new();
        DateTime date = firstDay.AddDays(day);
        if (date.Day == 1)
        {
            season.End();
            season = new(player, date.Month);
        }
        season.StartDay(date.DayOfWeek);
        royalGiftsLeft = RoyalGiftsPerDay;
        clock = day * MinutesPerDay + StartMinute;
        if (player.Random.NextSingle() < Tuning.DayOffChance) return;

        Habits habits = player.Habits;
        double end = clock + habits.MinMinutes + (habits.MaxMinutes - habits.MinMinutes) * player.Random.NextDouble();
        player.PityTimers.RestartAll();
        OpenGifts();
        shopper.TakeFree();
        if (habits.TakesOffers) offerBuyer.BuyOffers(clock / 60);
        player.BuyUpgrades();
        if (habits.WatchesAdverts) season.WatchAdverts();

        while (clock < end)
        {
            Fight();
            OpenGifts();
            player.BuyUpgrades();
        }

        shopper.BuyItems(season, DateTime.DaysInMonth(date.Year, date.Month) - date.Day);
        player.BuyUpgrades();
        player.Statistics.UnaffordableUpgrades = player.UnaffordableUpgrades;
    }

    private void OpenGifts()
    {
        while (waitingGifts.Count > 0 && clock >= timerStart + Gifts.All[waitingGifts[0]]._Timer)
        {
            timerStart += Gifts.All[waitingGifts[0]]._Timer;
            ParcelOpener.OpenGift(player, waitingGifts[0]);
            waitingGifts.RemoveAt(0);
        }
        if (waitingGifts.Count == 0) timerStart = clock;
    }

    private void Fight()
    {
        Arena arena = ChooseArena();
        player.Pay(ResourceType.Coins, arena.EntryPrice);
        Random chance = player.Random;
        UpgradeLevels botLevels = player.DuelsPlayed < Matchmaking.FirstBattleCount
            ? player.UpgradeLevels
            : BotLevelGenerator.Generate(player.UpgradeLevels, player.Level, arena, chance);
        var me = new Fighter(player.UpgradeLevels, new HumanAim(player.AimError), chance, season.RequiredArrowheads);
        int difficulty = Matchmaking.PickBotDifficulty(player.DuelsPlayed, player.DuelsWon, player.Rating, chance);
        var bot = new Fighter(botLevels, new BotAim(new(difficulty), chance), chance);
        var (isWon, turns) = DuelSimulation.Fight(me, bot, chance);
        clock += (turns * Tuning.TurnSeconds + Tuning.BetweenDuelsSeconds) / 60;

        lastResults.Enqueue(isWon);
        if (lastResults.Count > 5) lastResults.Dequeue();
        player.FinishDuel(isWon);
        if (isWon) TakePrize(arena);
        season.CountDuel(me, isWon);
        player.GainExperience((int)MathF.Round((isWon ? arena.ExpWin : arena.ExpLose) * PlayerLevels.FlagBonus(player.UpgradeLevels.Flag)));
    }

    /// <summary>
    /// Returns the highest arena that suits the player's strength and whose entry price they can pay. If they won at most one of the last
    /// five duels, they avoid their highest arena half of the time.
    /// </summary>
    private Arena ChooseArena()
    {
        int strength = Strength.Of(player.UpgradeLevels);
        bool isLow = lastResults.Count == 5 && lastResults.Count(isWon => isWon) < 2;
        int highest = player.HighestArena - (isLow && player.Random.Next(2) == 0 ? 1 : 0);
        Arena[] fit = [.. Arena.All.Where(a => a.Number == 1 || (a.Number <= highest && a.Strength.From <= strength))];
        Arena chosen = fit.Last(a => player.GetAmount(ResourceType.Coins) >= a.EntryPrice);
        if (chosen != fit[^1]) player.Statistics.DuelsInLowerArena++;
        return chosen;
    }

    private void TakePrize(Arena arena)
    {
        player.Gain(ResourceType.Coins, arena.CoinsPerWin, Source.Duel);
        player.Gain(ResourceType.Gems, Arena.GemsPerWin, Source.Duel);
        if (player.Habits.WatchesAdverts && player.Statistics.Wins <= Adverts.MaxAfterDuels)
        {
            player.Gain(ResourceType.Coins, (int)(arena.CoinsPerWin * Adverts.WinFraction), Source.Advert);
        }

        if (waitingGifts.Count < GiftSlots)
        {
            if (waitingGifts.Count == 0) timerStart = clock;
            waitingGifts.Add(TakeNextGift());
        }
        else player.Statistics.LostGifts++;

        if (royalGiftsLeft == 0) return;
        winsSinceRoyalGift++;
        if (winsSinceRoyalGift < WinsPerRoyalGift) return;
        winsSinceRoyalGift = 0;
        royalGiftsLeft--;
        ParcelOpener.OpenGift(player, GiftType.Royal);
    }

    private GiftType TakeNextGift()
    {
        if (nextGifts.Count == 0)
        {
            GiftType[] kinds = [.. Gifts.Stacks[player.Random.Next(1, Gifts.Stacks.Length)]];
            player.Random.Shuffle(kinds);
            foreach (GiftType kind in kinds) nextGifts.Enqueue(kind);
        }
        return nextGifts.Dequeue();
    }
}
