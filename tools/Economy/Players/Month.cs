using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>A player's battle pass and quests in one season.</summary>
/// <param name="player">The player.</param>
/// <param name="number">Month of the season, from 1 to 12.</param>
internal sealed class Month(Player player, int number)
{
    private readonly List<Quest> quests = [];
    private int exp;

    /// <summary>Number of wins that still bring battle pass experience. Refilled every day.</summary>
    private int tokens = Pass.Tokens;

    /// <summary>Number of battle pass levels whose rewards the player has taken.</summary>
    private int basicRewards, premiumRewards;

    /// <summary>Level of the battle pass.</summary>
    public int Level { get; private set; } = 1;
    public bool HasPass { get; private set; }

    /// <summary>
    /// Arrowheads that the current quests require, the oldest quest first. The player takes these into duels and shoots them first.
    /// </summary>
    public IReadOnlyList<ArrowheadType> Wanted => [.. quests.Select(q => q.Kind.Item2).OfType<ArrowheadType>().Distinct()];

    /// <summary>
    /// Ends the season. Records unfinished quests that have taken more duels than planned, so that they show up in the report.
    /// </summary>
    public void End() => player.Book.Done.AddRange(quests.Where(q => q.Duels > Quests.MostDuels[(int)q.Difficulty]));

    /// <summary>Starts a new day with more tokens and new quests.</summary>
    public void Morning(DayOfWeek day)
    {
        tokens = Math.Min(Pass.Tokens, tokens + 24 / Pass.TokenHours);
        Fill(Quests.Daily, false);
        if (Quests.SeasonDays.Contains(day)) Fill(Quests.Season, true);
    }

    /// <summary>Completes the quests for watching adverts.</summary>
    public void WatchAdverts()
    {
        foreach (QuestSlot slot in Quests.Sponsor) Gain(Quests.PassExp[(int)slot.Difficulty]);
    }

    public void BuyPass()
    {
        HasPass = true;
        TakeRewards();
    }

    /// <summary>Puts new quests into the empty slots.</summary>
    private void Fill(QuestSlot[] slots, bool isSeason)
    {
        List<QuestSlot> open = [.. slots.Where(s => s.IsFree || HasPass)];
        foreach (Quest quest in quests.Where(q => q.IsSeason == isSeason))
        {
            if (open.Find(s => s.Difficulty == quest.Difficulty) is { } taken) open.Remove(taken);
        }
        foreach (QuestSlot slot in open)
        {
            if (Draw(slot.Difficulty, isSeason) is { } quest) quests.Add(quest);
        }
    }

    /// <summary>
    /// Returns a random new quest, or null if there is none left. The quest requires only arrows that the player owns, and differs from all
    /// current quests.
    /// </summary>
    private Quest? Draw(QuestDifficulty difficulty, bool isSeason)
    {
        ArrowheadType[] own = [.. Quests.Heads.Where(h => player.Own[h] > 0)];
        List<(QuestGoal, ArrowheadType?)> kinds =
        [
            (QuestGoal.HeadShots, null),
            (QuestGoal.AnyDamage, null),
            .. own.Select(h => (QuestGoal.DamageWith, (ArrowheadType?)h)),
            .. own.Select(h => (QuestGoal.ShotsWith, (ArrowheadType?)h)),
        ];
        kinds.RemoveAll(kind => quests.Any(q => q.Kind == kind));
        if (kinds.Count == 0) return null;

        var (goal, head) = kinds[player.Chance.Next(kinds.Count)];
        return new(goal, head, difficulty, isSeason, Amount(goal, head, (int)difficulty));
    }

    /// <summary>Returns the number of headshots or shots, or the damage, that a new quest asks for.</summary>
    private int Amount(QuestGoal goal, ArrowheadType? head, int difficulty) => goal switch
    {
        QuestGoal.HeadShots => Quests.HeadShots[difficulty],
        QuestGoal.ShotsWith => Quests.Shots(head!.Value)[difficulty],
        QuestGoal.DamageWith => Damage(DamageOf(ArrowKinds.Of(head!.Value)), Quests.HitsFor(head)[difficulty]),
        _ => Damage(ArrowKinds.All.Where(a => player.Own[a.Head] > 0).Max(DamageOf), Quests.Hits[difficulty]),
    };

    private int DamageOf(ArrowKind arrow) => arrow.Damage(player.Own[arrow.Head]);

    /// <summary>Returns the damage of a number of hits with the player's bow, rounded up to a multiple of ten.</summary>
    /// <param name="arrow">Damage of the arrow alone.</param>
    /// <param name="hits">Number of hits.</param>
    private int Damage(int arrow, float hits) => (int)MathF.Ceiling((Dials.Bow.At(player.Own.Bow) + arrow) * hits / 10) * 10;

    /// <summary>Counts a duel towards the quests and the battle pass.</summary>
    /// <param name="duel">The player's archer in the duel.</param>
    /// <param name="isWon">Whether the player won.</param>
    public void Count(Fighter duel, bool isWon)
    {
        if (isWon && tokens == 0) player.Book.Dry++;
        else if (isWon)
        {
            tokens--;
            Gain(Arena.PassExp);
        }

        foreach (Quest quest in quests) quest.Count(duel);
        foreach (Quest quest in quests.Where(q => q.IsDone).ToArray())
        {
            quests.Remove(quest);
            player.Book.Done.Add(quest);
            Gain(Quests.PassExp[(int)quest.Difficulty]);
        }
    }

    private void Gain(int amount)
    {
        exp += amount;
        while (exp >= Pass.Exp(Level))
        {
            exp -= Pass.Exp(Level);
            Level++;
            if (Level > Pass.Levels) Take(Pass.Final);
        }
        TakeRewards();
    }

    private void TakeRewards()
    {
        int reached = Math.Min(Level, Pass.Levels);
        for (; basicRewards < reached; basicRewards++) Take(Pass.Reward(basicRewards + 1, number).BasicReward);
        if (!HasPass) return;
        for (; premiumRewards < reached; premiumRewards++) Take(Pass.Reward(premiumRewards + 1, number).PremiumReward);
    }

    private void Take(RewardDataSerialized reward)
    {
        int type = reward._itemType, amount = reward._itemSubType;
        switch (reward.RewardType)
        {
            case RewardType.Resource:
                var resource = (ResourceType)type;
                player.Gain(resource, amount * (resource == ResourceType.Coins ? Pass.Multiplier(player.Arena) : 1), Source.Pass);
                break;
            case RewardType.Gift:
                Parcel.OpenGift(player, (GiftType)type);
                break;
            case RewardType.Chest:
                for (int i = 0; i < amount; i++) Parcel.OpenChest(player, (ChestType)type);
                break;
            case RewardType.Customize:
                player.Items.Add(Item.All.First(i => (int)i.Kind == type && i.Number == amount));
                break;
        }
    }
}
