using Kelthorn.Content;
using Kelthorn.Progression;

namespace Kelthorn.Tools.Economy.Rules;

/// <summary>Who pays for a level gets something that he sees in the workshop and feels in a duel.</summary>
internal static class UpgradeRules
{
    public static IEnumerable<Rule> All(GameFiles files)
    {
        // A hit counts in whole points.
        foreach (Node type in files.ArrowTypes.List)
        {
            yield return type.Keeps($"{type["ArrowType"].Text}: whole points of damage", type["ArrowLevels"].List.All(l => l["ArrowheadParams"]["ArrowDamage"].Float % 1 == 0));
        }
        foreach (Rule rule in files.Ask(() => SettingsProvider.GetUpgradeSettings().NonArrowUpgrades.Select(u => new Upgrade(u.Type)).Concat(Upgrade.Arrows).Select(Grows))) yield return rule;
    }

    private static Rule Grows(Upgrade upgrade)
    {
        int[] empty = [.. Enumerable.Range(2, upgrade.MaxLevel - 1).Where(level => !upgrade.Stats.Any(s => upgrade.GetStat(s.Type, level) > upgrade.GetStat(s.Type, level - 1)))];
        bool isArrow = upgrade.Item == UpgradeItemType.Arrows;
        string place = isArrow ? "Config/CloudConfig/Imported/Arrowheads.json" : $"Settings/Meta/Upgrades/{upgrade.Item}.json";
        string text = $"{(isArrow ? upgrade.Arrow : upgrade.Item)}: on each level a number grows that the workshop shows";
        return new(place, empty.Length == 0 ? text : $"{text}; none does on {string.Join(", ", empty)}", empty.Length == 0);
    }
}
