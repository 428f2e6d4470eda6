/*
 * Turns the bots' settings files into a sequence of rules, each with a flag for whether the files
 * follow it. The number of difficulties is read once and then decides which numbered files must
 * exist, how often the rules for one difficulty are made and which bot levels matchmaking may use.
 * The private methods are iterators, so they read files and test conditions only while the caller
 * goes through the sequence.
 */
namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Checks the settings for the bots' aim, matchmaking and appearance.</summary>
internal static class BotRules
{
    private static readonly string[] speeds = ["Fast", "Medium", "Slow"];

    public static IEnumerable<Rule> All(GameFiles files)
    {
        int difficulties = files.Settings("AI/BotDifficulties")["DifficultiesAmount"].Int;
        return Families(files, difficulties)
            .Concat(Enumerable.Range(1, difficulties).SelectMany(d => OfDifficulty(files, d)))
            .Concat(Matchmaking(files, difficulties))
            .Concat(Looks(files));
    }

    private static IEnumerable<Rule> Families(GameFiles files, int difficulties)
    {
        foreach (string family in new[] { "AimTimings", "ChangeArrowDelays", "StartAimingDelays", "AimCurves" })
        {
            // Besides the three speeds, each family needs a file named Tutor, so a family is
            // complete with four files.
            yield return new($"Settings/AI/{family}", "every speed has a file",
                speeds.Append("Tutor").All(s => files.HasSettings($"AI/{family}/{s}")));
        }

        string[] chances =
        [
            "RandomDispersionChances", "RepeatPartChances", "RandomArrowChances", "WindArrowsChances",
            "PostEffectArrowsChances", "IgnoreWindChances", "ArcShotChances", "HeadForcedShotSettings",
        ];
        foreach (string family in chances)
        {
            // Files are named by number from 1: with 3 difficulties, 1, 2 and 3 must exist. There
            // is one rule for the whole family, so its text doesn't tell which file is missing.
            bool isComplete = Enumerable.Range(1, difficulties).All(d => files.HasSettings($"AI/{family}/{d}"));
            yield return new($"Settings/AI/{family}", "every difficulty has a file", isComplete);
        }

        Node points = files.Settings("AI/AimPoints/Points");
        yield return points.Check("there are at least two aim points", points["Points"].List.Length >= 2);
        // Finds the files by folder name, so curves in another folder whose name ends in Curves
        // are checked without a change here.
        foreach (Node curves in files.All.Where(f => f.Path.Contains("Curves/")))
        {
            // The values are added to the aim every frame.
            yield return curves.Check("all values are between -0.02 and 0.02",
                curves["Curves"].List.SelectMany(c => c.List).All(k => Math.Abs(k[1].Float) <= 0.02f));
        }
    }

    private static IEnumerable<Rule> OfDifficulty(GameFiles files, int difficulty)
    {
        Node Skill(string family) => files.Settings($"AI/{family}/{difficulty}");
        foreach (var (family, names) in new[] { ("AimSpeedChances", speeds), ("PartChances", ["Legs", "Body", "Head"]) })
        {
            Node[] chances = Skill(family)["chances"].List;
            // The names must also be in the given order. The sum uses decimal numbers, because
            // binary fractions can't hold values such as 0.1 exactly and could miss 1 by a tiny
            // amount.
            bool isRight = chances.Select(c => c["Name"].Text).SequenceEqual(names) && chances.Sum(c => c["Value"].Decimal) == 1;
            yield return new(Skill(family).Path, $"has chances for {string.Join(", ", names)}, which add up to 1", isRight);
        }

        foreach (string family in new[] { "Dispersions", "ArcDispersions", "IncreaseAccuracy" })
        {
            yield return Skill(family).Check("rows are numbered from 0",
                Skill(family)["dispersions"].List.Select(r => r["Index"].Int).CountsFrom(0));
        }

        Node rows = Skill("Dispersions");
        // The values are negated so that Ascends can test for falling ones: errors of 3, 2 and 1
        // become -3, -2 and -1.
        yield return rows.Check("the error gets smaller from row to row", rows["dispersions"].List.Select(r => -r["Value"]["Second"].Float).Ascends());
        yield return rows.Check("has as many rows as ArcDispersions",
            Skill("ArcDispersions")["dispersions"].List.Length == rows["dispersions"].List.Length);
        yield return Skill("IncreaseAccuracy").Check("has at least two rows", Skill("IncreaseAccuracy")["dispersions"].List.Length >= 2);
    }

    private static IEnumerable<Rule> Matchmaking(GameFiles files, int difficulties)
    {
        Node match = files.Settings("MatchMakingSettings");
        Node[] brackets = match["_rangesElo"].List, ranges = match["_strengthData"].List;
        // Joins the bots of the first battles with those of the rating brackets, so that the check
        // for valid difficulties below covers both.
        int[] bots = [.. match["_firstBattlesBotLevels"].Ints, .. brackets.SelectMany(b => b["BotLevels"].Ints)];
        yield return match.Check("there is an initial rating", match["_startEloPoints"].List.Length > 0);
        yield return match.Check("rating brackets are in ascending order", brackets.Select(b => b["ELO"].Float).Ascends());
        yield return match.Check("every bracket has bots", brackets.All(b => b["BotLevels"].List.Length > 0));
        yield return match.Check("all bots have a valid difficulty", bots.All(b => b >= 1 && b <= difficulties));
        yield return match.Check("every arena has a strength range", ranges.Length == Arena.Count);
        // Compares each range's upper end with the lower end of the next. 0 to 100 followed by 100
        // to 200 passes, and so does an overlap, but 0 to 100 followed by 101 to 200 leaves a gap.
        bool hasGaps = ranges.Zip(ranges.Skip(1)).Any(p => p.First["StrengthRange"]["Y"].Float < p.Second["StrengthRange"]["X"].Float);
        yield return match.Check("there are no gaps between the strength ranges", !hasGaps);

        int last = files.MaxUpgradeLevel;
        // The total counts every arrow type at its last level, not just the strongest one, because
        // strength adds up over all equipment.
        int arrows = files.ArrowTypes.List.Sum(t => t["ArrowLevels"][^1]["ArrowheadParams"]["Strength"].Int);
        int strongest = arrows + new[] { "CharParams", "Bow", "Shield" }.Sum(family => files.Config($"{family}/{last}")["Strength"].Int);
        yield return match.Check("the last strength range covers the best equipment",
            match["_strengthData"][^1]["StrengthRange"]["Y"].Float >= strongest);
    }

    /// <summary>
    /// Checks that bots have items to wear. The game picks a rarity before an item, so there must be an item of every rarity that it can
    /// pick.
    /// </summary>
    private static IEnumerable<Rule> Looks(GameFiles files)
    {
        // Hats, glasses and beards share HatRates, so a positive weight there calls for an item of
        // that rarity in three files. Only bows use BowRates.
        Node generator = files.Settings("BotGeneratorSettings");
        (string File, string List, string Rates)[] looks =
        [
            ("HatSettings", "hats", "HatRates"), ("GlassesSettings", "glasses", "HatRates"),
            ("BeardSettings", "beards", "HatRates"), ("BowSettings", "bows", "BowRates"),
        ];

        foreach (var (file, list, rates) in looks)
        {
            Node settings = files.Settings($"Meta/Customization/{file}");
            // The rates say Common where the items say Normal, so each pair holds both names.
            foreach (var (weight, rarity) in new[] { ("Common", "Normal"), ("Rare", "Rare"), ("Epic", "Epic"), ("Legendary", "Legendary") })
            {
                // A rarity can be drawn if its weight is positive in at least one row. If it is 0
                // in every row, the rule holds even without such an item.
                bool isDrawn = generator[rates].List.Any(r => r[weight].Int > 0);
                yield return settings.Check($"bots can wear an item of rarity {rarity}",
                    !isDrawn || settings[list].List.Any(i => i["Rarity"].Text == rarity));
            }
        }
    }
}
