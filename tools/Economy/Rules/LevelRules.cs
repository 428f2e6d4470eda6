namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Levels with their rewards, arenas, and what a new player owns.</summary>
internal static class LevelRules
{
    private const int Arenas = 8, Zones = 17;

    public static IEnumerable<Rule> All(GameFiles files) => Levels(files).Concat(ArenaRewards(files)).Concat(Start(files));

    private static string[] Named(GameFiles files, LevelProgressRewarType kind) =>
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
        yield return exp.Keeps("as many levels as there are rewards", exp.Ints.Length == rewards["Levels"].List.Length);
        yield return exp.Keeps("as many levels as the zones have", exp.Ints.Length == zoned);
        yield return exp.Keeps("the first win brings the second level",
            exp[0].Int == 0 && exp[1].Int <= files.Settings("Meta/ArenaRewards/1")["_ExpWinReward"].Int);

        string[] arrows = [.. start["arrows"].Texts, .. Named(files, LevelProgressRewarType.Arrow)];
        string[] worlds = [.. start["maps"].Texts, .. Named(files, LevelProgressRewarType.Map)];
        yield return rewards.Keeps("each arrow is there from the start or on one level, not both",
            arrows.IsSetOf(ArrowKinds.Heads.Select(h => $"{h}")));
        yield return rewards.Keeps("each world opens once", worlds.Append("Training").IsSetOf(Enum.GetNames<World>()));
        yield return rewards.Keeps("arenas 2 to 8 open in order",
            Named(files, LevelProgressRewarType.Arena).SequenceEqual(Enumerable.Range(2, Arenas - 1).Select(a => $"{a}")));
        string[] names = [.. rewards["Levels"].List.Select(r => r["RewardName"].Text)];
        yield return rewards.Keeps("each arena lies in a world that is open by then", Enumerable.Range(2, Arenas - 1).All(
            a => files.Settings($"Meta/ArenaRewards/{a}")["_World"].Text is var world && Array.IndexOf(names, world) < Array.IndexOf(names, $"{a}")));
        int wins = files.Settings("Round/ObstaclesHierarchy")["_TutorialWorldData"].List.Length;
        yield return rewards.Keeps("the first battles, which have a fixed order, are over before the second arena opens",
            wins * files.Settings("Meta/ArenaRewards/1")["_ExpWinReward"].Int < exp.Ints.Take(Array.IndexOf(names, "2") + 1).Sum());
        yield return rewards.Keeps("no keys: nothing would spend them", Named(files, LevelProgressRewarType.Keys).Length == 0);
        foreach (string gift in Named(files, LevelProgressRewarType.Gift))
        {
            yield return rewards.Keeps($"there is a gift {gift}", files.HasSettings($"Meta/Gifts/{gift}"));
        }
        foreach (string chest in Named(files, LevelProgressRewarType.Chest))
        {
            yield return rewards.Keeps($"there is a chest {chest}", files.HasSettings($"Meta/Chests/{chest}"));
        }
        string[] amounts = [.. Named(files, LevelProgressRewarType.Gold), .. Named(files, LevelProgressRewarType.Gem)];
        yield return rewards.Keeps("amounts are numbers", amounts.All(a => int.TryParse(a, out int amount) && amount > 0));
    }

    private static IEnumerable<Rule> ArenaRewards(GameFiles files)
    {
        Node[] arenas = [.. Enumerable.Range(1, Arenas).Select(a => files.Settings($"Meta/ArenaRewards/{a}"))];
        yield return new(arenas[0].Place, "the first arena is free", arenas[0]["_CoinsEntry"].Int == 0);
        foreach (Node arena in arenas)
        {
            yield return arena.Keeps("pays more than twice what it takes", arena["_CoinsEntry"].Int < arena["_CoinsReward"].Int / 2);
        }
        yield return new("Settings/Meta/ArenaRewards", "arenas pay more and more", arenas.Select(a => a["_CoinsReward"].Float).Ascends());
        yield return new("Settings/Meta/OtherArena", "there are training and two players",
            files.HasSettings("Meta/OtherArena/0") && files.HasSettings("Meta/OtherArena/-1"));
    }

    private static IEnumerable<Rule> Start(GameFiles files)
    {
        Node start = files.Settings("StartProfileSettings"), resources = files.Settings("Meta/Resources");
        yield return start.Keeps("a new player owns Shard", start["arrows"].Texts.Contains("Shard"));
        yield return start.Keeps("only coins and gems", start["resources"].List.All(r => r["Resource"].Text is "Coins" or "Gems"));
        yield return start.Keeps("at most 9 emoji and 6 phrases", start["emoji"].List.Length <= 9 && start["phrases"].List.Length <= 6);
        yield return start.Keeps("a sticker for the flag", start["stickers"].List.Length > 0);

        string[] cards = [.. resources["_Resources"].List.Where(r => r["Rarity"].Text != "NoType").Select(r => r["Resource"].Text)];
        yield return resources.Keeps("just the cards that improve something can be found",
            cards.IsSetOf(Thing.All.Select(t => t.Card.ToString())));
    }
}
