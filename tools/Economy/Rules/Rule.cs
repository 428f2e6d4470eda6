namespace Kelthorn.Tools.Economy.Rules;

/// <summary>A rule for the game's content files, with the result of its check.</summary>
/// <param name="Location">File or folder that the rule is about, relative to the content folder.</param>
/// <param name="Text">Statement that must be true.</param>
/// <param name="IsFollowed">Whether the files follow the rule.</param>
public sealed record Rule(string Location, string Text, bool IsFollowed)
{
    private static readonly Func<GameFiles, IEnumerable<Rule>>[] subjects =
    [
        FileRules.All, DuelRules.All, UpgradeRules.All, LevelRules.All, BotRules.All,
        ParcelRules.All, QuestRules.All, PassRules.All, ShopRules.All, EventRules.All,
    ];

    /// <summary>Checks all rules against the settings and config files in a content folder.</summary>
    public static IEnumerable<Rule> All(string folder)
    {
        var files = new GameFiles(folder);
        return files.Unreadable.Concat(subjects.SelectMany(subject => Test(subject, files)));
    }

    /// <summary>
    /// Checks one group of rules. If a check throws an exception, that counts as a broken rule, and the rest of the group is skipped.
    /// </summary>
    private static List<Rule> Test(Func<GameFiles, IEnumerable<Rule>> subject, GameFiles files)
    {
        List<Rule> rules = [];
        try
        {
            foreach (Rule rule in subject(files)) rules.Add(rule);
        }
        catch (Exception e)
        {
            string location = (e as MissingException)?.Path ?? "Settings";
            rules.Add(new(location, $"{e.Message} (skipped the rest of {subject.Method.DeclaringType!.Name})", false));
        }
        return rules;
    }
}
