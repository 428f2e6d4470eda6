using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>Simulates a player's days: they fight duels, open gifts, buy upgrades and visit the shop.</summary>
internal sealed class Day(Player player)
{
    /// <summary>Maximum number of gifts that can wait to be opened.</summary>
    private const int GiftPlaces = 4;

    /// <summary>Maximum number of royal gifts per day.</summary>
    private const int RoyalGifts = 3;

    /// <summary>Number of wins needed for a royal gift.</summary>
    private const int WinsForRoyal = 4;

    private const int MinutesPerDay = 24 * 60;

    /// <summary>Time of day at which the player starts to play, in minutes since midnight.</summary>
    private const int Evening = 1100;

    private static readonly DateTime firstDay = new(2027, 1, 1);

    /// <summary>Gifts that the player gets for their next wins, in order.</summary>
    private readonly Queue<GiftType> stack = new(Gifts.Stacks[0]);

    /// <summary>Gifts that the player hasn't opened yet. Only the first one's timer is running.</summary>
    private readonly List<GiftType> waiting = [];

    /// <summary>Whether the player won each of the last five duels.</summary>
    private readonly Queue<bool> lastFive = [];

    private readonly Market market = new(player);
    private readonly Bargains bargains = new(player);
    private Month month = new(player, firstDay.Month);

    /// <summary>Current time, in minutes since the start of the simulation.</summary>
    private double clock;

    /// <summary>Time at which the first waiting gift's timer started, in minutes since the start of the simulation.</summary>
    private double opensSince;

    /// <summary>Number of wins since the last royal gift.</summary>
    private int winsForRoyal;

    /// <summary>Number of royal gifts that the player can still get today.</summary>
    private int royalLeft;

    public int PassLevel => month.Level;

    /// <summary>Simulates one day. On some days, the player doesn't play.</summary>
    /// <param name="day">Number of days since the start of the simulation.</param>
    public void Live(int day)
    {
        player.Book = new();
        DateTime date = firstDay.AddDays(day);
        if (date.Day == 1)
        {
            month.End();
            month = new(player, date.Month);
        }
        month.Morning(date.DayOfWeek);
        royalLeft = RoyalGifts;
        clock = day * MinutesPerDay + Evening;
        if (player.Chance.NextSingle() < Dials.DayOff) return;

        Habits habits = player.Habits;
        double end = clock + habits.LeastMinutes + (habits.MostMinutes - habits.LeastMinutes) * player.Chance.NextDouble();
        player.Luck.Forget();
        OpenGifts();
        market.TakeFree();
        if (habits.TakesOffers) bargains.Visit(clock / 60);
        player.Upgrade();
        if (habits.WatchesAdverts) month.WatchAdverts();

        while (clock < end)
        {
            Fight();
            OpenGifts();
            player.Upgrade();
        }

        market.Visit(month, DateTime.DaysInMonth(date.Year, date.Month) - date.Day);
        player.Upgrade();
        player.Book.Poor = player.LacksOnlyCoins;
    }

    private void OpenGifts()
    {
        while (waiting.Count > 0 && clock >= opensSince + Gifts.All[waiting[0]]._Timer)
        {
            opensSince += Gifts.All[waiting[0]]._Timer;
            Parcel.OpenGift(player, waiting[0]);
            waiting.RemoveAt(0);
        }
        if (waiting.Count == 0) opensSince = clock;
    }

    private void Fight()
    {
        Arena arena = Choose();
        player.Pay(ResourceType.Coins, arena.Entry);
        Random chance = player.Chance;
        Levels botLevels = player.Played < Match.FreeBattles ? player.Own : Rival.Make(player.Own, player.Level, arena, chance);
        var me = new Fighter(player.Own, new Hand(player.Error), chance, month.Wanted);
        var bot = new Fighter(botLevels, new BotAim(new(Match.Bot(player.Played, player.Won, player.Rating, chance)), chance), chance);
        var (isWon, turns) = Duel.Fight(me, bot, chance);
        clock += (turns * Dials.TurnSeconds + Dials.AroundDuelSeconds) / 60;

        lastFive.Enqueue(isWon);
        if (lastFive.Count > 5) lastFive.Dequeue();
        player.Finish(isWon);
        if (isWon) TakePrize(arena);
        month.Count(me, isWon);
        player.Learn((int)MathF.Round((isWon ? arena.ExpWin : arena.ExpLose) * Way.FlagBonus(player.Own.Flag)));
    }

    /// <summary>
    /// Returns the best arena that the player can afford. If they won at most one of the last five duels, they often choose a lower one.
    /// </summary>
    private Arena Choose()
    {
        int strength = Strength.Of(player.Own);
        bool isLow = lastFive.Count == 5 && lastFive.Count(isWon => isWon) < 2;
        int highest = player.Arena - (isLow && player.Chance.Next(2) == 0 ? 1 : 0);
        Arena[] fit = [.. Arena.All.Where(a => a.Number == 1 || (a.Number <= highest && a.Strength.From <= strength))];
        Arena chosen = fit.Last(a => player.Has(ResourceType.Coins) >= a.Entry);
        if (chosen != fit[^1]) player.Book.Broke++;
        return chosen;
    }

    private void TakePrize(Arena arena)
    {
        player.Gain(ResourceType.Coins, arena.Coins, Source.Duel);
        player.Gain(ResourceType.Gems, Arena.Gems, Source.Duel);
        if (player.Habits.WatchesAdverts && player.Book.Wins <= Adverts.AfterDuels)
        {
            player.Gain(ResourceType.Coins, (int)(arena.Coins * Adverts.Won), Source.Advert);
        }

        if (waiting.Count < GiftPlaces)
        {
            if (waiting.Count == 0) opensSince = clock;
            waiting.Add(NextGift());
        }
        else player.Book.Burnt++;

        if (royalLeft == 0) return;
        winsForRoyal++;
        if (winsForRoyal < WinsForRoyal) return;
        winsForRoyal = 0;
        royalLeft--;
        Parcel.OpenGift(player, GiftType.Royal);
    }

    private GiftType NextGift()
    {
        if (stack.Count == 0)
        {
            GiftType[] kinds = [.. Gifts.Stacks[player.Chance.Next(1, Gifts.Stacks.Length)]];
            player.Chance.Shuffle(kinds);
            foreach (GiftType kind in kinds) stack.Enqueue(kind);
        }
        return stack.Dequeue();
    }
}
