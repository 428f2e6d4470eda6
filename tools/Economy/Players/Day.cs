using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>How somebody spends his half hour: he fights, opens what he won, improves what he can.</summary>
internal sealed class Day(Player player)
{
    private const int GiftPlaces = 4;
    private const int RoyalGifts = 3, WinsForRoyal = 4; // a day
    private const int Evening = 1100; // minutes since midnight

    private static readonly DateTime firstDay = new(2027, 1, 1);

    private readonly Queue<GiftType> stack = new(Gifts.Stacks[0]);
    private readonly List<GiftType> waiting = []; // the first one is opening
    private readonly Queue<bool> lastFive = []; // duels: won or not
    private readonly Market market = new(player);
    private readonly Bargains bargains = new(player);
    private Month month = new(player, firstDay.Month);
    private double clock, opensSince; // minutes since the first day
    private int winsForRoyal, royalLeft;

    public int PassLevel => month.Level;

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
        clock = day * 1440 + Evening;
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
        Levels rival = player.Played < Match.FreeBattles ? player.Own : Rival.Make(player.Own, player.Level, arena, chance);
        var me = new Fighter(player.Own, new Hand(player.Error), chance, month.Wanted);
        var bot = new Fighter(rival, new BotAim(new(Match.Bot(player.Played, player.Won, player.Rating, chance)), chance), chance);
        var (isWon, turns) = Duel.Fight(me, bot, chance);
        clock += (turns * Dials.TurnSeconds + Dials.AroundDuelSeconds) / 60;

        lastFive.Enqueue(isWon);
        if (lastFive.Count > 5) lastFive.Dequeue();
        player.Finish(isWon);
        if (isWon) TakePrize(arena);
        month.Count(me, isWon);
        player.Learn((int)MathF.Round((isWon ? arena.ExpWin : arena.ExpLose) * Way.FlagBonus(player.Own.Flag)));
    }

    /// <summary>The best he can pay. After a run of defeats he often goes one lower.</summary>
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

        if (royalLeft == 0 || ++winsForRoyal < WinsForRoyal) return;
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
