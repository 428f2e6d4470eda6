/*
 * Tests the numbers and cross-references behind a duel and yields a rule for each condition. Rules
 * about upgrade tables and level files come first, then those for each arrow type, then single
 * checks of damage factors, the first training dummy, the quiver, bonuses and the tutorial.
 * OfArrow picks an arrow's upgrade table by the numeric value of its rarity, so it relies on the
 * table order that Upgrades checks.
 */
namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Checks the content files for arrows, upgrades and everything else that affects a duel.</summary>
internal static class DuelRules
{
    public static IEnumerable<Rule> All(GameFiles files) =>
        Upgrades(files).Concat(files.ArrowTypes.List.SelectMany(type => OfArrow(files, type))).Concat(Others(files));

    private static IEnumerable<Rule> Upgrades(GameFiles files)
    {
        Node types = files.ArrowTypes, tables = files.UpgradeTables;

        string[] upgrades = ["Bow", "Quiver", "Shield", "Flag", "Force", "Heart"];
        string[] cards =
        [
            .. types.TextsOf("UpgradeResource"),
            .. upgrades.Select(u => files.Settings($"Meta/Upgrades/{u}")["_resources"][0].Text),
        ];

        yield return types.Check("every arrowhead has exactly one entry", types.TextsOf("ArrowType").HasSameTextsAs(ArrowKinds.Heads.Select(h => $"{h}")));
        // Arrow types and the six other upgrades are compared together. If two of them share a
        // card, the distinct count is one lower than the total.
        yield return new("Settings/Meta/Upgrades", "all upgrades need different cards", cards.Distinct().Count() == cards.Length);
        yield return tables.Check("upgrade tables are in order of rarity", tables.TextsOf("Rarity").SequenceEqual(UpgradeCosts.Rarities.Select(r => $"{r}")));
        foreach (Node table in tables.List)
        {
            Node[] levels = table["Levels"].List;
            int[] cardCosts = [.. levels.Skip(1).Select(l => l["CorrespondingResourceCost"].Int)]; // the first level is free
            // Coin costs include the first level, card costs don't. Card costs may repeat: 10, 10,
            // 20 equals its sorted copy, but 20, 10 doesn't.
            bool isRight = levels.Select(l => l["Level"].Int).CountsFrom(1) && levels.Select(l => l["CoinsCost"].Float).Ascends()
                && cardCosts.Order().SequenceEqual(cardCosts);
            yield return table.Check($"{table["Rarity"].Text}: levels are numbered from 1, and their costs rise", isRight);
        }

        // The highest upgrade level decides which files the four families need: with 10 levels,
        // each needs 1 to 10.
        int[] all = [.. Enumerable.Range(1, files.MaxUpgradeLevel)];
        foreach (string family in new[] { "CharParams", "Bow", "Shield", "Flag" })
        {
            yield return new($"Config/{family}", "every level has a file", all.All(l => files.HasConfig($"{family}/{l}")));
        }
        yield return new("Config/Bow", "the force is between 12.5 and 13.5",
            all.All(l => files.Config($"Bow/{l}")["Force"].Float is >= 12.5f and <= 13.5f));
    }

    private static IEnumerable<Rule> OfArrow(GameFiles files, Node type)
    {
        ArrowheadType head = type["ArrowType"].Enum<ArrowheadType>();
        Node[] levels = type["ArrowLevels"].List;
        Node table = files.UpgradeTables[(int)type["ArrowRarity"].Enum<RarityType>()];
        // Puts the arrow type in front of the text, because the same rules are made for several
        // types and their messages would otherwise look alike.
        Rule Rule(string text, bool isFollowed) => type.Check($"{head}: {text}", isFollowed);
        // The value is read from every level, so a single level below 1 breaks the rule.
        Rule AtLeastOne(string what) => Rule($"{what} is at least 1", levels.All(l => l["ArrowheadParams"]["Other"][what].Float >= 1));

        // Each level repeats the arrow type as a number, which must match the entry that holds it.
        // A level copied from another arrow without changing that number breaks the rule.
        bool isNumbered = levels.Select(l => l["Level"].Int).CountsFrom(1) && levels.All(l => l["ArrowType"].Int == (int)head);
        yield return Rule("levels are numbered from 1, and there are as many as in the upgrade table",
            isNumbered && levels.Length == table["Levels"].List.Length);
        foreach (string stat in type["StatUpgradeSettingsNames"].Texts)
        {
            yield return Rule($"the stat {stat} exists", files.HasSettings($"Meta/Upgrades/Stats/{stat}"));
        }
        yield return Rule("falls to the ground", levels.All(l => l["ArrowheadParams"]["AeroShift"]["FlyFactor"].Float < 1));
        yield return Rule("the turn waits for the arrow's effects", levels.All(l => l["WaitTime"].Float > 0.1f));

        if (head is ArrowheadType.Laser or ArrowheadType.Bomb or ArrowheadType.Acid or ArrowheadType.Cluster)
        {
            yield return Rule("can be destroyed", levels.All(l => l["IsDestroyable"].Bool));
        }
        if (head is ArrowheadType.Sword)
            yield return Rule("can't be destroyed", !levels.Any(l => l["IsDestroyable"].Bool));
        if (head is ArrowheadType.Sword or ArrowheadType.Fire)
        {
            yield return Rule("always sticks", levels.All(l => l["ThrustBehavior"].Text == "Always"));
        }

        // The cases overlap: Fire and Ice are checked for both PostDur and Spreads, Tesla only for
        // PostDur.
        if (head is ArrowheadType.Fire or ArrowheadType.Ice or ArrowheadType.Tesla) yield return AtLeastOne("PostDur");
        if (head is ArrowheadType.Fire or ArrowheadType.Ice) yield return AtLeastOne("Spreads");
        if (head is ArrowheadType.Acid) yield return AtLeastOne("PostEffectDuration");
        if (head is ArrowheadType.Shard) yield return AtLeastOne("Shards");
    }

    private static IEnumerable<Rule> Others(GameFiles files)
    {
        const int firstDummyHealth = 20;
        Node factors = files.Config("Other/DmgFactors"), quiver = files.Config("Quiver/1");
        // The parts must also be in the same order as in BodyPartDamage.Parts.
        yield return factors.Check("every body part has a damage factor", factors.TextsOf("Part").SequenceEqual(BodyPartDamage.Parts.Select(p => $"{p}")));

        float arrow = files.ArrowType(ArrowheadType.Empty)["ArrowLevels"][0]["ArrowheadParams"]["ArrowDamage"].Float;
        // Takes the worst case, a hit on the body part with the largest factor. With 6 for the
        // arrow, 4 for the bow and a factor of 1.5, the damage is 15 and the dummy survives. A
        // factor of 2 gives 20, which breaks the rule, since the damage must stay below the
        // health.
        float damage = (arrow + files.Config("Bow/1")["Damage"].Float) * factors.List.Max(f => f["Factor"].Float);
        yield return new("Config/Bow/1.json", "the first training dummy survives the first arrow", damage < firstDummyHealth);

        // The slots are added up only if there are exactly four numbers. For example, 3, 2, 2, 2
        // makes 9 and passes.
        yield return quiver.Check("has four kinds of slots, and at most 9 slots", quiver["Slots"].Ints is { Length: 4 } slots && slots.Sum() <= 9);
        yield return quiver.Check("has a capacity for three kinds of arrows", quiver["Capacity"].Ints.Length == 3);
        foreach (string bonus in new[] { "DealDamageToEnemy", "Heal" })
        {
            Node file = files.Config($"BonusParams/{bonus}");
            yield return file.Check("lasts at least one turn", file["Duration"].Int >= 1);
        }
        Node first = files.Config("RoundConfigs/Tutorial/TutorialBattleStep1");
        // Looks at the first entry of Left only, which needs at least two arrowheads.
        yield return first.Check("there are several arrows to choose from", first["Left"][0]["Arrowheads"].List.Length > 1);
    }
}
