using Kelthorn.Tools.Economy.Duels;

namespace Kelthorn.Tools.Economy.Players;

/// <summary>A player's progress in one season, including the battle pass and quests.</summary>
/// <param name="player">The player.</param>
/// <param name="month">Month of the season, from 1 to 12.</param>
internal sealed class SeasonProgress(Player player, int month)
{
    private readonly List<Quest> quests = [];
    private int exp;

    /// <summary>Number of battle pass tokens left. Each win uses one to earn battle pass experience. Refilled every day.</summary>
    private int tokens = BattlePass.MaxTokens;

    /// <summary>Number of battle pass levels whose basic or premium rewards the player has claimed.</summary>
    private int basicRewardsTaken, premiumRewardsTaken;

    /// <summary>The player's battle pass level, starting at 1.</summary>
    public int Level { get; private set; } = 1;
    public bool HasPass { get; private set; }

    /// <summary>
    /// Arrow types that the current quests require, oldest quest first. The player takes these arrows into duels and shoots them first.
    /// </summary>
    public IReadOnlyList<ArrowheadType> RequiredArrowheads => [.. quests.Select(q => q.Kind.Item2).OfType<ArrowheadType>().Distinct()];

    /// <summary>
    /// Ends the season. Records unfinished quests that have taken more duels than planned, so they show up in the report.
    /// </summary>
    public void End() => player.Statistics.RecordedQuests.AddRange(quests.Where(q => q.Duels > Quests.MaxDuels[(int)q.Difficulty]));

    /// <summary>Starts a new day: refills the tokens and adds new quests.</summary>
    public void StartDay(DayOfWeek day)
    {
        tokens = Math.Min(BattlePass.MaxTokens, tokens + 24 / BattlePass.HoursPerToken);
        FillSlots(Quests.Daily, false);
        if (Quests.SeasonDays.Contains(day)) FillSlots(Quests.Season, true);
    }

    /// <summary>Completes the quests that only require watching an advert.</summary>
    public void WatchAdverts()
    {
        foreach (QuestSlot slot in Quests.Sponsor) GainExperience(Quests.PassExp[(int)slot.Difficulty]);
    }

    public void BuyPass()
    {
        HasPass = true;
        TakeRewards();
    }

    /// <summary>Fills the empty quest slots with new quests.</summary>
    private void FillSlots(QuestSlot[] slots, bool isSeason)
    {
        List<QuestSlot> open = [.. slots.Where(s => s.IsFree || HasPass)];
        foreach (Quest quest in quests.Where(q => q.IsSeason == isSeason))
        {
            if (open.Find(s => s.Difficulty == quest.Difficulty) is { } taken) open.Remove(taken);
        }
        foreach (QuestSlot slot in open)
        {
            if (DrawQuest(slot.Difficulty, isSeason) is { } quest) quests.Add(quest);
        }
    }

    /// <summary>
    /// Creates a random quest, or returns null if no new one is possible. The quest requires only arrows that the player owns, and differs
    /// from all current quests.
    /// </summary>
    private Quest? DrawQuest(QuestDifficulty difficulty, bool isSeason)
    {
        ArrowheadType[] own = [.. Quests.Heads.Where(h => player.UpgradeLevels[h] > 0)];
        List<(QuestGoal, ArrowheadType?)> kinds =
        [
            (QuestGoal.HeadShots, null),
            (QuestGoal.AnyDamage, null),
            .. own.Select(h => (QuestGoal.DamageWith, (ArrowheadType?)h)),
            .. own.Select(h => (QuestGoal.ShotsWith, (ArrowheadType?)h)),
        ];
        kinds.RemoveAll(kind => quests.Any(q => q.Kind == kind));
        if (kinds.Count == 0) return null;

        var (goal, head) = kinds[player.Random.Next(kinds.Count)];
        return new(goal, head, difficulty, isSeason, Amount(goal, head, (int)difficulty));
    }

    /// <summary>Returns the target amount for a new quest: a number of headshots or shots, or an amount of damage.</summary>
    private int Amount(QuestGoal goal, ArrowheadType? head, int difficulty) => goal switch
    {
        QuestGoal.HeadShots => Quests.HeadShots[difficulty],
        QuestGoal.ShotsWith => Quests.Shots(head!.Value)[difficulty],
        QuestGoal.DamageWith => Damage(DamageOf(ArrowKinds.Of(head!.Value)), Quests.HitsFor(head)[difficulty]),
        _ => Damage(ArrowKinds.All.Where(a => player.UpgradeLevels[a.Head] > 0).Max(DamageOf), Quests.Hits[difficulty]),
    };

    private int DamageOf(ArrowKind arrow) => arrow.Damage(player.UpgradeLevels[arrow.Head]);

    /// <summary>Returns the damage of a number of hits with the player's bow, rounded up to a multiple of ten.</summary>
    /// <param name="arrow">Arrow damage without the bow damage.</param>
    /// <param name="hits">Number of hits.</param>
    private int Damage(int arrow, float hits) => (int)MathF.Ceiling((Tuning.Bow.At(player.UpgradeLevels.Bow) + arrow) * hits / 10) * 10;

    /// <summary>Counts a duel towards the quests and the battle pass.</summary>
    /// <param name="duel">The player's archer, with the statistics of the duel.</param>
    /// <param name="isWon">Whether the player won.</param>
    public void CountDuel(Fighter duel, bool isWon)
    {
        if (isWon && tokens == 0) player.Statistics.WinsWithoutToken++;
        else if (isWon)
        {
            tokens--;
            GainExperience(Arena.PassExpPerWin);
        }

        foreach (Quest quest in quests) quest.CountDuel(duel);
        foreach (Quest quest in quests.Where(q => q.IsDone).ToArray())
        {
            quests.Remove(quest);
            player.Statistics.RecordedQuests.Add(quest);
            GainExperience(Quests.PassExp[(int)quest.Difficulty]);
        }
    }

    private void GainExperience(int amount)
    {
        exp += amount;
        while (exp >= BattlePass.Exp(Level))
        {
            exp -= BattlePass.Exp(Level);
            Level++;
            if (Level > BattlePass.LevelCount) GiveReward(BattlePass.FinalReward);
        }
        TakeRewards();
    }

    private void TakeRewards()
    {
        int reached = Math.Min(Level, BattlePass.LevelCount);
        for (; basicRewardsTaken < reached; basicRewardsTaken++) GiveReward(BattlePass.Reward(basicRewardsTaken + 1, month).BasicReward);
        if (!HasPass) return;
        for (; premiumRewardsTaken < reached; premiumRewardsTaken++) GiveReward(BattlePass.Reward(premiumRewardsTaken + 1, month).PremiumReward);
    }

    private void GiveReward(RewardDataSerialized reward)
    {
        int type = reward._itemType, amount = reward._itemSubType;
        switch (reward.RewardType)
        {
            case RewardType.Resource:
                var resource = (ResourceType)type;
                player.Gain(resource, amount * (resource == ResourceType.Coins ? BattlePass.CoinMultiplier(player.HighestArena) : 1), Source.Pass);
                break;
            case RewardType.Gift:
                ParcelOpener.OpenGift(player, (GiftType)type);
                break;
            case RewardType.Chest:
                for (int i = 0; i < amount; i++) ParcelOpener.OpenChest(player, (ChestType)type);
                break;
            case RewardType.Customize:
                player.Items.Add(CustomizationItem.All.First(i => (int)i.Kind == type && i.Number == amount));
                break;
        }
    }
}
