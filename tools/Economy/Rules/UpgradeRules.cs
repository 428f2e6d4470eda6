using Kelthorn.Content;
using Kelthorn.Progression;

namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Checks that every upgrade makes a noticeable difference, both on the workshop page and in a duel.</summary>
internal static class UpgradeRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        // Archers lose health in whole points.
        foreach (Node type in files.ArrowTypes.List)
        {
            yield return type.Check($"{type["ArrowType"].Text}: the damage is a whole number",
                type["ArrowLevels"].List.All(l => l["ArrowheadParams"]["ArrowDamage"].Float % 1 == 0));
        }

        Rule[] growth = files.RunGameCode(() =>
            SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Select(u => new Upgrade(u.Type)).Concat(Upgrade.Arrows).Select(CheckGrowth));
        foreach (Rule rule in growth) yield return rule;
    }

    /// <summary>Checks that each level of an upgrade raises at least one of the stats shown on the workshop page.</summary>
    private static Rule CheckGrowth(Upgrade upgrade)
    {
        bool IsBetter(int level) => upgrade.Stats.Any(s => upgrade.GetStat(s.Type, level) > upgrade.GetStat(s.Type, level - 1));

        int[] unchanged = [.. Enumerable.Range(2, upgrade.MaxLevel - 1).Where(level => !IsBetter(level))];
        bool isArrow = upgrade.Item == UpgradeItemType.Arrows;
        string path = isArrow ? "Config/CloudConfig/Imported/Arrowheads.json" : $"Settings/Meta/Upgrades/{upgrade.Item}.json";
        string text = $"{(isArrow ? upgrade.Arrow : upgrade.Item)}: on each level a number grows that the workshop shows";
        return new(path, unchanged.Length == 0 ? text : $"{text}; none does on {string.Join(", ", unchanged)}", unchanged.Length == 0);
    }
}
