namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Checks the settings for level rewards, arenas and a new player's inventory.</summary>
internal static class LevelRules
{
    private const int Arenas = 8, Zones = 17;

    public static IEnumerable<Rule> All(GameFiles files) => Levels(files).Concat(ArenaRewards(files)).Concat(Start(files));

    /// <summary>
    /// Returns the names of all level rewards of the given type, in level order. For coins and gems, the names are amounts.
    /// </summary>
    private static string[] GetRewardNames(GameFiles files, LevelProgressRewarType kind) =>
    [
        .. files.Settings("Meta/LevelProgressSettings")["Levels"].List
            .Where(r => r["RewardType"].Text == kind.ToString())
            .Select(r => r["RewardName"].Text),
    ];

    private static IEnumerable<Rule> Levels(GameFiles files)
    {
        Node exp = files.Config("Meta/LevelExp");
        Node rewards = files.Settings("Meta/LevelProgressSettings"), start = files.Settings("StartProfileSettings");
        int zoned = Enumerable.Range(1, Zones).Sum(z => files.Settings($"Meta/LevelZones/{z}")["_NumOfLevels"].Int);
        yield return exp.Check("there are as many levels as rewards", exp.Ints.Length == rewards["Levels"].List.Length);
        yield return exp.Check("there are as many levels as in all zones together", exp.Ints.Length == zoned);
        yield return exp.Check("the first win is enough for the second level",
            exp[0].Int == 0 && exp[1].Int <= files.Settings("Meta/ArenaRewards/1")["_ExpWinReward"].Int);

        string[] arrows = [.. start["arrows"].Texts, .. GetRewardNames(files, LevelProgressRewarType.Arrow)];
        string[] worlds = [.. start["maps"].Texts, .. GetRewardNames(files, LevelProgressRewarType.Map)];
        yield return rewards.Check("players get each arrow exactly once, at the start or on a new level",
            arrows.HasSameTextsAs(ArrowKinds.Heads.Select(h => $"{h}")));
        yield return rewards.Check("each world opens exactly once", worlds.Append("Training").HasSameTextsAs(Enum.GetNames<World>()));
        yield return rewards.Check("arenas 2 to 8 open in order",
            GetRewardNames(files, LevelProgressRewarType.Arena).SequenceEqual(Enumerable.Range(2, Arenas - 1).Select(a => $"{a}")));

        string[] names = [.. rewards["Levels"].List.Select(r => r["RewardName"].Text)];
        bool OpensAfterItsWorld(int arena)
        {
            string world = files.Settings($"Meta/ArenaRewards/{arena}")["_World"].Text;
            return Array.IndexOf(names, world) < Array.IndexOf(names, $"{arena}");
        }
        yield return rewards.Check("each arena opens after its world", Enumerable.Range(2, Arenas - 1).All(OpensAfterItsWorld));

        int wins = files.Settings("Round/ObstaclesHierarchy")["_TutorialWorldData"].List.Length;
        yield return rewards.Check("the second arena opens after the first battles, which have a fixed order",
            wins * files.Settings("Meta/ArenaRewards/1")["_ExpWinReward"].Int < exp.Ints.Take(Array.IndexOf(names, "2") + 1).Sum());

        yield return rewards.Check("no level gives keys, because players can't spend them", GetRewardNames(files, LevelProgressRewarType.Keys).Length == 0);
        foreach (string gift in GetRewardNames(files, LevelProgressRewarType.Gift))
        {
            yield return rewards.Check($"the gift {gift} exists", files.HasSettings($"Meta/Gifts/{gift}"));
        }
        foreach (string chest in GetRewardNames(files, LevelProgressRewarType.Chest))
        {
            yield return rewards.Check($"the chest {chest} exists", files.HasSettings($"Meta/Chests/{chest}"));
        }
        string[] amounts = [.. GetRewardNames(files, LevelProgressRewarType.Gold), .. GetRewardNames(files, LevelProgressRewarType.Gem)];
        yield return rewards.Check("all amounts are numbers above 0", amounts.All(a => int.TryParse(a, out int amount) && amount > 0));
    }

    private static IEnumerable<Rule> ArenaRewards(GameFiles files)
    {
        Node[] arenas = [.. Enumerable.Range(1, Arenas).Select(a => files.Settings($"Meta/ArenaRewards/{a}"))];
        yield return new(arenas[0].Path, "the first arena is free", arenas[0]["_CoinsEntry"].Int == 0);
        foreach (Node arena in arenas)
        {
            yield return arena.Check("a win pays more than twice the entry fee", arena["_CoinsEntry"].Int < arena["_CoinsReward"].Int / 2);
        }
        yield return new("Settings/Meta/ArenaRewards", "each arena pays more than the one before", arenas.Select(a => a["_CoinsReward"].Float).Ascends());
        yield return new("Settings/Meta/OtherArena", "the arenas for training and for two players exist",
            files.HasSettings("Meta/OtherArena/0") && files.HasSettings("Meta/OtherArena/-1"));
    }

    private static IEnumerable<Rule> Start(GameFiles files)
    {
        Node start = files.Settings("StartProfileSettings"), resources = files.Settings("Meta/Resources");
        yield return start.Check("a new player has the arrow Shard", start["arrows"].Texts.Contains("Shard"));
        yield return start.Check("a new player has no resources except coins and gems",
            start["resources"].List.All(r => r["Resource"].Text is "Coins" or "Gems"));
        yield return start.Check("a new player has at most 9 emoji and 6 phrases", start["emoji"].List.Length <= 9 && start["phrases"].List.Length <= 6);
        yield return start.Check("a new player has a sticker for the flag", start["stickers"].List.Length > 0);

        string[] cards = [.. resources["_Resources"].List.Where(r => r["Rarity"].Text != "NoType").Select(r => r["Resource"].Text)];
        yield return resources.Check("exactly the cards that upgrades need have a rarity",
            cards.HasSameTextsAs(Upgradable.All.Select(t => t.Card.ToString())));
    }
}
